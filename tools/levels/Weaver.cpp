#include "tools/levels/Weaver.h"

#include "engine/base/Random.h"
#include "tools/levels/Measures.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace tools {

namespace {

using Line = std::vector<int>;  // an arrow's places on the padded field, tail first

/// What lines cost. All scores: lower is better, and about 1 is a thing that the eye stumbles over.
struct Taste {
    Style For;
    double Turn;
    int LongSegment;  // steps in one direction that cost nothing
    double LongStep;  // each one more
    double Straight;  // an arrow of 5 dots or more without a turn
    double Outline;   // a step along the edge of the shape: such lines make a picture readable
};
constexpr std::array Tastes{
    Taste{Style::Plain, 0, 7, 0.12, 0.5, 0},
    Taste{Style::Curly, -0.2, 4, 0.4, 1.2, 0},
    Taste{Style::Calm, 0.12, 12, 0.12, 0.1, 0},
    Taste{Style::Stripes, 0.18, 100, 0, 0.2, 0},
    Taste{Style::Picture, 0, 12, 0.12, 0.3, -0.5},
};
Taste TasteOf(Style style) {
    return *std::find_if(
        Tastes.begin(), Tastes.end(), [&](const Taste& taste) { return taste.For == style; });
}
constexpr double Hole = 6, TwoDots = 1.2, ThreeDots = 0.35, DotTooMany = 0.3;
constexpr double ShortStep = 0.15, NextShortStep = 0.25;

/// What the recipe's difficulty asks of a board.
struct Aim {
    double Search = 0;  // as Measures::Search
    double Arrows = 0;
    int FreeAtStart = 3;
    double Narrow = 1;  // cost of each release with a single free arrow

    explicit Aim(const Recipe& recipe) {
        Search = std::max(0.7, 0.7 + 0.042 * (recipe.Difficulty - 25));
        Arrows = std::exp2((recipe.Difficulty + 1.3 - 4.4 * Search) / 9);
        if (recipe.Difficulty >= 57) Narrow = 0.5;
    }
};

class Loom {
public:
    Loom(const Recipe& recipe, std::uint64_t seed);
    std::optional<Woven> Run();

private:
    static constexpr int Edge = -2, Empty = -1;
    static constexpr double Rejected = std::numeric_limits<double>::infinity();

    struct Replaced {
        int Arrow;
        Line Before;
    };

    int At(int x, int y) const { return (y + 1) * _stride + x + 1; }
    int Image(int place) const;
    void LayRows();

    bool Step();
    bool CutInTwo(int arrow);
    bool JoinAtEnd(int arrow);
    int NewArrow();
    /// Replaces a line, and that of its twin on a symmetric board.
    void Set(int arrow, Line line);
    void SetOne(int arrow, Line line);
    void TurnSometimes(int arrow);
    void Keep();
    void Undo();
    void JoinTwins();

    bool IsOutline(int from, int to) const;
    double Looks(const Line& line) const;
    double NumberCost() const;
    double PlayCost();
    int Random(int below) { return _random.Int(0, below); }

    const Recipe& _recipe;
    const Taste _taste;
    const Aim _aim;
    engine::RandomSource _random;
    bool _hasTwins;  // arrows 2n and 2n + 1 are images of each other
    double _wantedArrows;
    int _stride, _longest;
    std::array<int, 4> _steps;
    std::vector<int> _dots;       // places to cover
    std::vector<bool> _isSquare;  // by place: the shape holds it and those to the right, below and between
    std::vector<int> _owner;      // by place: arrow, Empty or Edge
    std::vector<Line> _lines;     // empty when out of use
    std::vector<double> _looks;
    std::vector<int> _unused;  // numbers of arrows that were joined to others
    std::vector<Replaced> _replaced;
    double _allLooks = 0;
    int _arrows = 0, _holes = 0;

    // Of the simulated game. An arrow waits in the list of the one that blocks it.
    std::vector<int> _cursor, _firstWaiting, _nextWaiting, _free;
    std::vector<bool> _gone;
    int _locked = 0;
    std::vector<double> _log2;
};

Loom::Loom(const Recipe& recipe, std::uint64_t seed)
    : _recipe(recipe), _taste(TasteOf(recipe.Look)), _aim(recipe), _random(seed),
      _hasTwins(recipe.Repeat != Symmetry::None),
      _wantedArrows(_aim.Arrows + (_hasTwins ? 2 + 0.05 * _aim.Arrows : 0)) {
    const Shape& shape = recipe.Dots;
    _stride = shape.Width + 2;
    _steps = {1, -1, _stride, -_stride};
    _owner.assign(static_cast<std::size_t>(_stride) * (shape.Height + 2), Edge);
    for (int y = 0; y < shape.Height; ++y) {
        for (int x = 0; x < shape.Width; ++x) {
            _owner[At(x, y)] = Empty;
            if (!shape.Has(x, y)) continue;
            _dots.push_back(At(x, y));
        }
    }
    _isSquare.assign(_owner.size(), false);
    for (const int dot : _dots) {
        const int x = dot % _stride - 1, y = dot / _stride - 1;
        _isSquare[dot] = shape.Has(x + 1, y) && shape.Has(x, y + 1) && shape.Has(x + 1, y + 1);
    }
    const double mean = _dots.size() / _aim.Arrows;
    _longest = std::clamp(static_cast<int>(4 * mean), 18, 45);
    _log2.resize(_dots.size() + 2);
    for (std::size_t i = 1; i < _log2.size(); ++i) _log2[i] = std::log2(i);
    LayRows();
}

int Loom::Image(int place) const {
    const int x = place % _stride, y = place / _stride;
    const int mirrored = _stride - 1 - x;
    if (_recipe.Repeat == Symmetry::Mirror) return y * _stride + mirrored;
    return (_recipe.Dots.Height + 1 - y) * _stride + mirrored;
}

void Loom::LayRows() {
    const int right = _hasTwins ? _recipe.Dots.Width / 2 : _recipe.Dots.Width;
    for (int y = 0; y < _recipe.Dots.Height; ++y) {
        for (int x = 0; x < right; ++x) {
            Line line;
            while (x < right && _recipe.Dots.Has(x, y)) line.push_back(At(x++, y));
            if (line.empty()) continue;
            Set(NewArrow(), std::move(line));
            Keep();
        }
    }
}

/// A number for a new arrow. It is only taken for good by Keep.
int Loom::NewArrow() {
    if (_unused.empty()) {
        _unused.push_back(static_cast<int>(_lines.size()));
        const std::size_t count = _lines.size() + (_hasTwins ? 2 : 1);
        _lines.resize(count);
        _looks.resize(count);
    }
    return _unused.back();
}

/// Makes the changes since the last call final.
void Loom::Keep() {
    if (!_unused.empty() && !_lines[_unused.back()].empty()) _unused.pop_back();
    for (const auto& [arrow, before] : _replaced) {
        const bool isCounted = !_hasTwins || arrow % 2 == 0;
        if (isCounted && _lines[arrow].empty() && !before.empty()) _unused.push_back(arrow);
    }
    _replaced.clear();
}

void Loom::Set(int arrow, Line line) {
    if (_hasTwins) {
        Line image(line.size());
        std::transform(line.begin(), line.end(), image.begin(), [&](int place) { return Image(place); });
        SetOne(arrow ^ 1, std::move(image));
    }
    SetOne(arrow, std::move(line));
}

void Loom::SetOne(int arrow, Line line) {
    Line& place = _lines[arrow];
    _arrows += (line.size() > 1) - (place.size() > 1);
    _holes += (line.size() == 1) - (place.size() == 1);
    for (const int dot : line) _owner[dot] = arrow;
    _allLooks -= _looks[arrow];
    _looks[arrow] = Looks(line);
    _allLooks += _looks[arrow];
    _replaced.push_back({arrow, std::exchange(place, std::move(line))});
}

void Loom::Undo() {
    while (!_replaced.empty()) {
        Replaced last = std::move(_replaced.back());
        _replaced.pop_back();
        SetOne(last.Arrow, std::move(last.Before));
        _replaced.pop_back();
    }
}

void Loom::TurnSometimes(int arrow) {
    if (Random(3) == 0) Set(arrow, Line(_lines[arrow].rbegin(), _lines[arrow].rend()));
}

/// False when there was nothing to do or the result would be useless.
bool Loom::Step() {
    const int arrow = _owner[_dots[Random(static_cast<int>(_dots.size()))]];
    const int kind = Random(10);
    if (kind == 0) {
        Set(arrow, Line(_lines[arrow].rbegin(), _lines[arrow].rend()));
        return _lines[arrow].size() > 1;
    }
    return kind == 1 ? CutInTwo(arrow) : JoinAtEnd(arrow);
}

bool Loom::CutInTwo(int arrow) {
    const Line line = _lines[arrow];
    const int size = static_cast<int>(line.size());
    if (size < 4) return false;
    const auto cut = line.begin() + 2 + Random(size - 3);
    const int other = NewArrow();
    Set(arrow, Line(line.begin(), cut));
    Set(other, Line(cut, line.end()));
    TurnSometimes(arrow);
    TurnSometimes(other);
    return true;
}

/// Links an end of the arrow to a neighbouring dot, wherever that dot belongs.
bool Loom::JoinAtEnd(int arrow) {
    Line line = _lines[arrow];
    if (Random(2) == 0) std::reverse(line.begin(), line.end());
    const int end = line.back();
    const int neighbor = end + _steps[Random(4)];
    const int other = _owner[neighbor];
    if (other < 0) return false;

    if (other == arrow) {  // a loop closes here and opens behind the neighbour
        const auto at = std::find(line.begin(), line.end(), neighbor) + 1;
        if (line.end() - at < 2) return false;
        std::reverse(at, line.end());
        Set(arrow, std::move(line));
        TurnSometimes(arrow);
        return true;
    }
    if (_hasTwins && other == (arrow ^ 1)) return false;

    Line joined = _lines[other];
    if (Random(8) < 3) {  // the end changes over to the other arrow
        if (line.size() == 2) return false;
        if (joined.front() == neighbor) std::reverse(joined.begin(), joined.end());
        if (joined.back() != neighbor) return false;
        joined.push_back(end);
        line.pop_back();
        if (joined.size() > _longest * 1.5) return false;
    } else {  // the other arrow is cut, and the neighbour's part joins this one
        if (Random(2) == 0) std::reverse(joined.begin(), joined.end());
        const auto at = std::find(joined.begin(), joined.end(), neighbor);
        Line rest(joined.begin(), at);
        if (rest.size() == 1) return false;
        if (line.size() + (joined.end() - at) > _longest * 1.5) return false;
        line.insert(line.end(), at, joined.end());
        joined = std::move(rest);
    }
    // The shrinking arrow gives its dots away before the growing one takes them.
    const bool grows = line.size() > _lines[arrow].size();
    const int first = grows ? other : arrow, second = grows ? arrow : other;
    Set(first, grows ? std::move(joined) : std::move(line));
    Set(second, grows ? std::move(line) : std::move(joined));
    for (const int changed : {first, second}) {
        if (!_lines[changed].empty()) TurnSometimes(changed);
    }
    return true;
}

/// A step inside the shape has a full square of four dots on either side.
bool Loom::IsOutline(int from, int to) const {
    const int first = std::min(from, to);
    const int beside = std::abs(to - from) == 1 ? _stride : 1;
    return !_isSquare[first] || !_isSquare[first - beside];
}

double Loom::Looks(const Line& line) const {
    const int size = static_cast<int>(line.size());
    if (size == 0) return 0;
    if (size == 1) return Hole;
    double cost = size == 2 ? TwoDots : size == 3 ? ThreeDots : 0;
    cost += DotTooMany * std::max(0, size - _longest);

    int turns = 0, length = 0, shortOnes = 0;
    for (int i = 1; i < size; ++i) {
        const bool isOutline = _taste.Outline != 0 && IsOutline(line[i - 1], line[i]);
        if (isOutline) cost += _taste.Outline;
        ++length;
        const bool isLast = i == size - 1;
        if (!isLast && line[i + 1] - line[i] == line[i] - line[i - 1]) continue;
        cost += _taste.LongStep * std::max(0, length - _taste.LongSegment);
        const bool isInner = turns > 0 && !isLast;
        shortOnes = isInner && length == 1 && !isOutline ? shortOnes + 1 : 0;
        if (shortOnes > 0) cost += ShortStep + NextShortStep * (shortOnes - 1);
        turns += !isLast;
        length = 0;
    }
    if (turns == 0 && size >= 5) cost += _taste.Straight;
    return cost + _taste.Turn * turns;
}

double Loom::NumberCost() const {
    const double off = (_arrows - _wantedArrows) / std::max(2.0, 0.06 * _aim.Arrows);
    return off * off;
}

/// Plays the level once, first free, first out.
double Loom::PlayCost() {
    const std::size_t count = _lines.size();
    _cursor.resize(count);
    _nextWaiting.resize(count);
    _firstWaiting.assign(count, -1);
    _gone.assign(count, false);
    _free.clear();
    const auto advance = [&](int arrow) {
        const Line& line = _lines[arrow];
        const int step = line.back() - line[line.size() - 2];
        for (int place = _cursor[arrow] + step;; place += step) {
            const int owner = _owner[place];
            if (owner == Edge) return _free.push_back(arrow);
            if (owner == Empty || _gone[owner]) continue;
            if (owner == arrow) return;  // it would run into itself: never gets free
            _cursor[arrow] = place;
            _nextWaiting[arrow] = std::exchange(_firstWaiting[owner], arrow);
            return;
        }
    };
    for (std::size_t i = 0; i < count; ++i) _gone[i] = _lines[i].size() < 2;
    for (std::size_t i = 0; i < count; ++i) {
        if (_gone[i]) continue;
        _cursor[i] = _lines[i].back();
        advance(static_cast<int>(i));
    }
    const int freeAtStart = static_cast<int>(_free.size());
    int left = _arrows, narrow = 0;
    double search = 0, cost = 0;
    for (std::size_t next = 0; next < _free.size(); ++next, --left) {
        const int free = static_cast<int>(_free.size() - next);
        search += _log2[left + 1] - _log2[free + 1];
        narrow = free == 1 && left > 3 ? narrow + 1 : 0;
        cost += _aim.Narrow * narrow;
        const int arrow = _free[next];
        _gone[arrow] = true;
        for (int waiting = _firstWaiting[arrow]; waiting >= 0;) {
            advance(std::exchange(waiting, _nextWaiting[waiting]));
        }
    }
    _locked = left;
    if (!_free.empty()) search /= static_cast<double>(_free.size());
    cost += 30 * std::sqrt(_dots.size() / 130.0) * (search - _aim.Search) * (search - _aim.Search);
    return cost + 4.0 * left + 6.0 * std::max(0, _aim.FreeAtStart - freeAtStart);
}

/// On a symmetric board no line crosses the middle, so it falls into two halves. Now that it is done, twins
/// that meet there may become one arrow.
void Loom::JoinTwins() {
    constexpr double worth = 1.5;
    _hasTwins = false;
    _wantedArrows = _aim.Arrows;
    double score = _allLooks + NumberCost() + PlayCost();
    for (std::size_t i = 0; i < _lines.size(); i += 2) {
        for (int way = 0; way < 4; ++way) {  // either end may meet its image, and either half may lead
            Line line = _lines[i], image = _lines[i + 1];
            if (line.empty() || image.empty()) break;
            if (way & 1) std::swap(line, image);
            if (way & 2) {
                std::reverse(line.begin(), line.end());
                std::reverse(image.begin(), image.end());
            }
            const int gap = std::abs(line.back() - image.back());
            if (gap != 1 && gap != _stride) continue;
            line.insert(line.end(), image.rbegin(), image.rend());
            Set(static_cast<int>(i) + 1, {});
            Set(static_cast<int>(i), std::move(line));
            const double next = _allLooks + NumberCost() + PlayCost();
            if (_locked == 0 && next < score + worth) {
                score = next;
                Keep();
            } else {
                Undo();
            }
        }
    }
}

std::optional<Woven> Loom::Run() {
    constexpr double hot = 1.5, cold = 0.05;
    constexpr int stepsPerDot = 300;
    const int steps = stepsPerDot * static_cast<int>(_dots.size());
    const double cooling = std::pow(cold / hot, 1.0 / steps);

    std::vector<Line> best;
    double bestScore = Rejected, bestLooks = 0;
    double score = _allLooks + NumberCost() + PlayCost();
    double heat = hot;
    for (int i = 0; i < steps; ++i, heat *= cooling) {
        const double worstAllowed = score - heat * std::log(1 - _random.Double());
        double next = Rejected;
        if (Step()) {
            next = _allLooks + NumberCost();
            if (next < worstAllowed) next += PlayCost();  // the dear part, never below 0
        }
        if (next >= worstAllowed) {
            Undo();
            continue;
        }
        Keep();
        score = next;
        if (_locked == 0 && _holes == 0 && score < bestScore) {
            best = _lines;
            bestScore = score;
            bestLooks = _allLooks;
        }
    }
    if (best.empty()) return std::nullopt;
    if (_hasTwins) {
        for (std::size_t i = 0; i < _lines.size(); ++i) SetOne(static_cast<int>(i), {});
        for (std::size_t i = 0; i < best.size(); ++i) SetOne(static_cast<int>(i), best[i]);
        Keep();
        JoinTwins();
        best = _lines;
        bestLooks = _allLooks;
    }

    Woven woven{.Blemishes = bestLooks};
    woven.Level.FieldWidth = _recipe.Dots.Width;
    woven.Level.FieldHeight = _recipe.Dots.Height;
    for (const Line& line : best) {
        if (line.empty()) continue;
        gameplay::ArrowData arrow;
        for (std::size_t i = 0; i < line.size(); ++i) {
            const bool isInner = i > 0 && i + 1 < line.size();
            if (isInner && line[i + 1] - line[i] == line[i] - line[i - 1]) continue;
            arrow.Positions.push_back(line[i] % _stride);
            arrow.Positions.push_back(line[i] / _stride);
        }
        woven.Level.Arrows.push_back(std::move(arrow));
    }
    // As a level text numbers them, since the measures depend on it a little.
    std::sort(woven.Level.Arrows.begin(), woven.Level.Arrows.end(), [](const auto& a, const auto& b) {
        return std::pair(a.Positions[1], a.Positions[0]) < std::pair(b.Positions[1], b.Positions[0]);
    });
    woven.Level.Difficulty = Classify(Measure(woven.Level).Difficulty);
    return woven;
}

/// How far a level is from what was wanted.
double Misses(const Woven& woven, const Recipe& recipe) {
    const Measures measures = Measure(woven.Level);
    const int narrowAllowed = measures.Difficulty < 50 ? 2 : measures.Difficulty < 57 ? 3 : 4;
    double misses = std::max(0.0, std::abs(measures.Difficulty - recipe.Difficulty) - 0.5);
    misses += (recipe.Look == Style::Picture ? 1.5 : 0.5) * woven.Blemishes / std::sqrt(measures.Arrows);
    misses += 0.7 * std::max(0, measures.LongestNarrow - narrowAllowed);
    return misses + 3.0 * FaultsOfPlay(woven.Level, measures).size();
}

}  // namespace

std::optional<Woven> Weave(const Recipe& recipe, std::uint64_t seed) {
    return Loom(recipe, seed).Run();
}

std::optional<gameplay::LevelData> MakeLevel(const Recipe& recipe) {
    const int tries = recipe.Look == Style::Picture ? 32 : 12;
    std::optional<gameplay::LevelData> best;
    double fewestMisses = std::numeric_limits<double>::infinity();
    for (int i = 0; i < tries; ++i) {
        const std::uint64_t seed = (static_cast<std::uint64_t>(recipe.Level) << 32 | recipe.Seed) * tries + i;
        std::optional<Woven> woven = Weave(recipe, seed);
        if (!woven) continue;
        const double misses = Misses(*woven, recipe);
        if (misses >= fewestMisses) continue;
        fewestMisses = misses;
        best = std::move(woven->Level);
    }
    return best;
}

}  // namespace tools
