#pragma once

#include "engine/base/Random.h"
#include "tools/levels/LineLooks.h"
#include "tools/levels/PlaceGrid.h"
#include "tools/levels/Shape.h"

#include <vector>

namespace tools {

/// Lines that cover every dot of a shape. It changes in small random steps, each of which keeps all dots
/// covered and can be taken back.
///
/// On a symmetric cover lines 2n and 2n + 1 are images of each other, and a step changes both.
class LineCover {
public:
    /// Begins with a line for each unbroken row of dots.
    LineCover(const Shape& shape, Symmetry symmetry, const LineLooks& looks, engine::RandomSource& random);

    /// Changes one or two lines. False when that led to nothing useful: take it back.
    bool Step();
    void Keep();
    void Undo();

    const PlaceGrid& Grid() const { return _grid; }
    /// Out of use where empty.
    const std::vector<Line>& Lines() const { return _lines; }
    /// By place: the line there, QuickGame::Empty or QuickGame::Edge.
    const std::vector<int>& Owners() const { return _owners; }
    const std::vector<bool>& Core() const { return _isCore; }
    double Looks() const { return _allLooks; }  // the sum of all lines' costs
    int ArrowCount() const { return _arrows; }
    int HoleCount() const { return _holes; }  // lines of a single dot, which can't be arrows

    /// Lines of an earlier state, which from now on change one by one.
    void EndSymmetry(const std::vector<Line>& lines);
    /// Makes one arrow of a former pair whose ends meet. There are four ways: either end may be the one, and
    /// either line may lead. False when these ends don't meet.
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
    void Set(int number, Line line);  // with its image
    void SetOne(int number, Line line);
    void TurnRound(int number);
    void TurnSometimes(int number);
    int Random(int below) { return _random.Int(0, below); }

    const LineLooks& _looksOf;
    engine::RandomSource& _random;
    PlaceGrid _grid;
    Symmetry _symmetry;
    std::vector<int> _dots;  // places to cover
    std::vector<int> _owners;
    std::vector<bool> _isCore;  // by place
    std::vector<Line> _lines;
    std::vector<double> _looks;  // by line
    double _allLooks = 0;
    int _arrows = 0, _holes = 0;
    std::vector<int> _unused;         // lines out of use; of pairs the even one
    std::vector<Replaced> _replaced;  // since the last Keep
};

}  // namespace tools
