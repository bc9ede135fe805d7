#pragma once

#include "engine/base/Random.h"
#include "tools/levels/LineLooks.h"
#include "tools/levels/PlaceGrid.h"
#include "tools/levels/Shape.h"

#include <vector>

namespace tools {

/// Lines that cover every dot of a shape. They change in small random steps. After each step all dots are
/// still covered, and each step can be undone.
///
/// On a symmetric cover, lines 2n and 2n + 1 are mirror images, and a step changes both.
class LineCover {
public:
    /// Begins with a line for each row of dots without a gap.
    LineCover(const Shape& shape, Symmetry symmetry, const LineLooks& looks, engine::RandomSource& random);

    /// Changes one or two lines at random. If it returns false, the change is of no use and must be undone.
    bool Step();
    void Keep();
    void Undo();

    const PlaceGrid& Grid() const { return _grid; }
    /// All lines by number. An empty line isn't in use.
    const std::vector<Line>& Lines() const { return _lines; }
    /// The number of the line at each place of the field, or QuickGame::Empty or QuickGame::Edge.
    const std::vector<int>& Owners() const { return _owners; }
    const std::vector<bool>& Core() const { return _isCore; }
    double Looks() const { return _allLooks; }  // the sum of the costs of all lines
    int ArrowCount() const { return _arrows; }
    int HoleCount() const { return _holes; }  // lines with a single dot, which can't be arrows

    /// Continues with lines from an earlier state. From now on each line changes alone, without its mirror
    /// image.
    void EndSymmetry(const std::vector<Line>& lines);
    /// Joins two lines that were mirror images into one arrow, if their ends meet. There are four ways to do
    /// it: with either end, and with either line first. Returns false if these ends don't meet.
    bool JoinPair(int pair, int way);

private:
    struct Replaced {
        int Number;
        Line Before;
    };

    int Image(int place) const;
    int NewLine();
    bool CutInTwo(int number);
    bool JoinAtEnd(int number);
    void Set(int number, Line line);  // also changes the line's mirror image
    void SetOne(int number, Line line);
    void TurnRound(int number);
    void TurnSometimes(int number);
    int Random(int below) { return _random.Int(0, below); }

    const LineLooks& _looksOf;
    engine::RandomSource& _random;
    PlaceGrid _grid;
    Symmetry _symmetry;
    std::vector<int> _dots;  // the places that lines must cover
    std::vector<int> _owners;
    std::vector<bool> _isCore;  // whether each place belongs to the hidden picture
    std::vector<Line> _lines;
    std::vector<double> _looks;  // the cost of each line
    double _allLooks = 0;
    int _arrows = 0, _holes = 0;
    std::vector<int> _unused;         // numbers of unused lines; for mirrored pairs only the even number
    std::vector<Replaced> _replaced;  // lines that were changed since the last `Keep`
};

}  // namespace tools
