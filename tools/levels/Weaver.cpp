#include "tools/levels/Weaver.h"

#include "engine/base/Random.h"
#include "tools/levels/LineCover.h"
#include "tools/levels/Measures.h"
#include "tools/levels/Onlookers.h"
#include "tools/levels/QuickGame.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace tools {

namespace {

constexpr double Infinite = std::numeric_limits<double>::infinity();

/// A level, and the sum of the costs of its lines.
struct Woven {
    gameplay::LevelData Level;
    double Blemishes = 0;
    double Missing = 0;  // the cost of wishes in the plan that the level doesn't fulfil
};

/// The values that a level of this difficulty should have.
struct Aim {
    double Search = 0;  // see Measures::Search
    double Arrows = 0;
    int FreeAtStart = 3;
    double Narrow = 1;  // how much it costs if a move has only a single free arrow
    // The cost of a wrong `Search`. It is higher for a large board, where the average of many moves is more
    // exact.
    double SearchWeight = 0;

    explicit Aim(const Recipe& recipe) {
        Search = std::max(0.7, 0.7 + 0.042 * (recipe.Difficulty - 25));
        Arrows = std::exp2((recipe.Difficulty + 1.3 - 4.4 * Search) / 9);
        if (recipe.About.Search > 0) Search = recipe.About.Search;
        if (recipe.About.Arrows > 0) Arrows = recipe.About.Arrows;
        if (recipe.Difficulty >= 57) Narrow = 0.5;
        SearchWeight = 30 * std::sqrt(recipe.Dots.Count() / 130.0);
    }
};

/// Makes one level: it changes the lines on the plan's shape until they look good and play as planned.
class Loom {
public:
    Loom(const Recipe& recipe, std::uint64_t seed)
        : _recipe(recipe), _aim(recipe), _looks(recipe, recipe.Dots.Count() / _aim.Arrows), _random(seed),
          _cover(recipe.Dots, recipe.Repeat, _looks, _random), _wantedArrows(_aim.Arrows) {}

    std::optional<Woven> Run();

private:
    bool Anneal();
    void JoinPairs();
    double EasyCost() const;
    double PlayCost();
    gameplay::LevelData ToLevel() const;

    const Recipe& _recipe;
    const bool _hasCore = _recipe.Dots.HasCore();
    const Aim _aim;
    const LineLooks _looks;
    engine::RandomSource _random;
    LineCover _cover;
    QuickGame _game;
    int _locked = 0;  // arrows that never got free in the last game, or only after those of a hidden picture
    double _wantedArrows;
    std::vector<Line> _best;
    double _blemishes = 0;  // the cost of the best lines that were found until now
    double _missing = 0, _bestMissing = 0;
};

std::optional<Woven> Loom::Run() {
    const bool isSymmetric = _recipe.Repeat != Symmetry::Free;
    if (isSymmetric) _wantedArrows += 2 + 0.05 * _aim.Arrows;  // JoinPairs will join some of them
    if (!Anneal()) return std::nullopt;
    if (isSymmetric) JoinPairs();
    return Woven{ToLevel(), _blemishes, _bestMissing};
}

/// Looks for the best lines by simulated annealing. Returns false if it has found no level that can be
/// played.
bool Loom::Anneal() {
    constexpr double hot = 1.5, cold = 0.05;
    const int steps = 300 * _recipe.Dots.Count();
    const double cooling = std::pow(cold / hot, 1.0 / steps);

    double best = Infinite;
    double score = EasyCost() + PlayCost();
    double heat = hot;
    for (int i = 0; i < steps; ++i, heat *= cooling) {
        const double worstAllowed = score - heat * std::log(1 - _random.Double());
        double next = Infinite;
        if (_cover.Step()) {
            next = EasyCost();
            if (next < worstAllowed) next += PlayCost();
        }
        if (next >= worstAllowed) {
            _cover.Undo();
            continue;
        }
        _cover.Keep();
        score = next;
        if (_locked == 0 && _cover.HoleCount() == 0 && score < best) {
            best = score;
            _best = _cover.Lines();
            _blemishes = _cover.Looks();
            _bestMissing = _missing;
        }
    }
    return !_best.empty();
}

/// On a symmetric field no line crosses the middle, so the level would be two separate halves. Where two
/// mirror images meet in the middle, they can become one arrow.
void Loom::JoinPairs() {
    constexpr double worth = 1.5;
    _cover.EndSymmetry(_best);
    _wantedArrows = _aim.Arrows;
    double score = EasyCost() + PlayCost();
    for (int pair = 0; pair < static_cast<int>(_best.size()) / 2; ++pair) {
        for (int way = 0; way < 4; ++way) {
            if (!_cover.JoinPair(pair, way)) continue;
            const double next = EasyCost() + PlayCost();
            if (_locked == 0 && next < score + worth) {
                score = next;
                _cover.Keep();
            } else {
                _cover.Undo();
            }
        }
    }
    _best = _cover.Lines();
    _blemishes = _cover.Looks();
}

/// The part of a level's cost that is known without playing.
double Loom::EasyCost() const {
    const double off = (_cover.ArrowCount() - _wantedArrows) / std::max(2.0, 0.06 * _aim.Arrows);
    return _cover.Looks() + off * off;
}

/// The part of a level's cost that is found by playing; never below 0.
double Loom::PlayCost() {
    const QuickGame::Outcome game = _game.Play(_cover.Lines(), _cover.Owners());
    _locked = game.Locked;
    const double off = game.Search - _aim.Search;
    const Idea& about = _recipe.About;
    _missing = 1.5 * std::max(0.0, about.Lures * _aim.Arrows - game.Lures) +
               2.5 * std::max(0.0, about.Burst - game.Burst) +
               4.0 * std::max(0.0, about.Inside - game.Inside);
    if (_hasCore && about.Whole != 1) {
        const auto core = _game.WatchCore(_cover.Lines(), _cover.Owners(), _cover.Core());
        _missing += 80 * core.Early;
        _locked += core.Barred;
    }
    return _missing + _aim.Narrow * game.Narrow + _aim.SearchWeight * off * off + 4.0 * _locked +
           6.0 * std::max(0, _aim.FreeAtStart - game.FreeAtStart);
}

gameplay::LevelData Loom::ToLevel() const {
    const PlaceGrid& grid = _cover.Grid();
    gameplay::LevelData level;
    level.FieldWidth = grid.Width;
    level.FieldHeight = grid.Height;
    for (const Line& line : _best) {
        if (line.empty()) continue;
        gameplay::ArrowData arrow;
        for (std::size_t i = 0; i < line.size(); ++i) {
            const bool isInner = i > 0 && i + 1 < line.size();
            if (isInner && line[i + 1] - line[i] == line[i] - line[i - 1]) continue;
            arrow.Positions.insert(arrow.Positions.end(), {grid.X(line[i]) + 1, grid.Y(line[i]) + 1});
        }
        level.Arrows.push_back(std::move(arrow));
    }
    // Arrows get the numbers that they have in a level text, because the measures depend on these a little.
    std::ranges::sort(level.Arrows, [](const auto& a, const auto& b) {
        return std::pair(a.Positions[1], a.Positions[0]) < std::pair(b.Positions[1], b.Positions[0]);
    });
    return level;
}

bool IsPicture(const Recipe& recipe) {
    return recipe.Dots.HasCore() || recipe.Dots.Count() < recipe.Dots.Width * recipe.Dots.Height;
}

/// How much a level differs from the plan.
double Misses(const Woven& woven, const Recipe& recipe) {
    const Measures measures = Measure(woven.Level);
    const int narrowAllowed = measures.Difficulty < 50 ? 2 : measures.Difficulty < 57 ? 3 : 4;
    double misses = 0.3 * woven.Missing;
    if (recipe.About.Arrows == 0) {
        misses += std::max(0.0, std::abs(measures.Difficulty - recipe.Difficulty) - 0.5);
    }
    if (recipe.About.Mistakes > 0) {
        misses += 3 * std::abs(WatchPeoplePlay(woven.Level).Mistakes - recipe.About.Mistakes);
        for (const double lost : LostBySlips(woven.Level)) misses += 30 * std::max(0.0, lost - 0.1);
    }
    misses += (IsPicture(recipe) ? 1.5 : 0.5) * woven.Blemishes / std::sqrt(measures.Arrows);
    misses += 0.7 * std::max(0, measures.LongestNarrow - narrowAllowed);
    return misses + 10.0 * FaultsOfPlay(woven.Level, measures).size();
}

}  // namespace

std::optional<gameplay::LevelData> MakeLevel(const Recipe& recipe) {
    const int tries = IsPicture(recipe) ? 32 : 12;
    std::optional<gameplay::LevelData> best;
    double fewestMisses = Infinite;
    for (int i = 0; i < tries; ++i) {
        const std::uint64_t seed = (static_cast<std::uint64_t>(recipe.Level) << 32 | recipe.Seed) * tries + i;
        std::optional<Woven> woven = Loom(recipe, seed).Run();
        if (!woven) continue;
        const double misses = Misses(*woven, recipe);
        if (misses >= fewestMisses) continue;
        fewestMisses = misses;
        best = std::move(woven->Level);
    }
    if (best) best->Difficulty = Classify(*best);
    return best;
}

}  // namespace tools
