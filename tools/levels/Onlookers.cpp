#include "tools/levels/Onlookers.h"

#include "engine/base/Random.h"
#include "engine/device/Profiles.h"
#include "gameplay/board/Aim.h"
#include "gameplay/board/BoardPlacement.h"
#include "gameplay/board/ReleaseRules.h"
#include "tools/levels/Measures.h"
#include "tools/levels/QuickGame.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <vector>

namespace tools {

namespace {

using gameplay::GridIndex;
using gameplay::ReleaseRules;

constexpr int People = 200, Lives = 3;

// How the simulated eyes move: they usually continue near the last arrow, and sometimes look at another part
// of the field.
constexpr double Misread = 0.015;  // the chance to misread one free dot before a head
constexpr double Near = 3;         // dots around the last arrow in which the eyes usually continue
constexpr double Elsewhere = 0.15;
// How many blocked arrows a person remembers. The person leaves each of them alone until the arrow in its way
// has left.
constexpr std::size_t Remembered = 9;

constexpr double Miss = 1.6;  // the error of a finger in mm along each axis; 2 mm on average

struct Way {
    int Clear = 0;     // free dots from the head to the edge, or to the arrow in the way
    int Blocker = -1;  // the arrow in the way; -1: none
};

Way LookAhead(const ReleaseRules& rules, int arrow) {
    const auto blocker = rules.FindBlocker(arrow);
    if (!blocker) return {static_cast<int>(rules.Ray(arrow).size()), -1};
    const GridIndex head = rules.Dots(arrow).back();
    return {std::abs(blocker->Dot.X - head.X) + std::abs(blocker->Dot.Y - head.Y) - 1, blocker->Arrow};
}

double Distance(GridIndex a, GridIndex b) {
    return std::hypot(a.X - b.X, a.Y - b.Y);
}

bool CanBeFinished(ReleaseRules rules) {
    while (!rules.IsEmpty()) {
        const std::vector<int> free = rules.Releasable();
        if (free.empty()) return false;
        for (const int arrow : free) rules.Remove(arrow);
    }
    return true;
}

/// One person who plays the level once, to its end, with any number of mistakes.
class Onlooker {
public:
    Onlooker(const ReleaseRules& rules, engine::RandomSource& random)
        : _rules(rules), _random(random), _knownBlocker(rules.ArrowCount(), -1),
          _mistaken(rules.ArrowCount()) {
        _gaze = {random.Int(0, rules.Width()), random.Int(0, rules.Height())};
    }

    void Play() {
        while (!_rules.IsEmpty()) {
            const int arrow = Choose();
            const Way way = LookAhead(_rules, arrow);
            _gaze = _rules.Dots(arrow).back();
            ++Looks;
            const bool isRight = _random.Double() < std::pow(1 - Misread, way.Clear);
            const bool isFree = way.Blocker < 0;
            if (isFree && isRight) {
                _rules.Remove(arrow);
                continue;
            }
            if (!isFree && !isRight && !_mistaken[arrow]) {
                _mistaken[arrow] = true;
                ++Mistakes;
            }
            Remember(arrow, isFree ? arrow : way.Blocker);
        }
    }

    int Looks = 0, Mistakes = 0;

private:
    /// Chooses the next arrow to look at. It is usually near the last one, and the person doesn't know it to
    /// be blocked.
    int Choose() {
        const bool isElsewhere = _random.Double() < Elsewhere;
        std::vector<double> weights(_rules.ArrowCount());
        double sum = 0;
        for (int i = 0; i < _rules.ArrowCount(); ++i) {
            if (!_rules.IsOnField(i) || (_knownBlocker[i] >= 0 && _rules.IsOnField(_knownBlocker[i])))
                continue;
            // The eyes go to an arrow `expected` times as often if the one in its way has just left.
            constexpr double least = 1e-9, expected = 6;
            weights[i] = isElsewhere ? 1 : std::exp(-Distance(_rules.Dots(i).back(), _gaze) / Near) + least;
            if (_knownBlocker[i] >= 0) weights[i] *= expected;
            sum += weights[i];
        }
        if (sum == 0) {  // all arrows seem to be blocked, so the person looks again
            std::ranges::fill(_knownBlocker, -1);
            _memory.clear();
            return Choose();
        }
        double left = _random.Double() * sum;
        int last = 0;
        for (int i = 0; i < _rules.ArrowCount(); ++i) {
            if (weights[i] == 0) continue;
            last = i;
            left -= weights[i];
            if (left <= 0) break;
        }
        return last;
    }

    void Remember(int arrow, int blocker) {
        _knownBlocker[arrow] = blocker;
        _memory.push_back(arrow);
        if (_memory.size() <= Remembered) return;
        _knownBlocker[_memory.front()] = -1;
        _memory.pop_front();
    }

    ReleaseRules _rules;
    engine::RandomSource& _random;
    std::vector<int> _knownBlocker;  // for each arrow the one that the person knows to be in its way
    std::vector<bool> _mistaken;
    std::deque<int> _memory;
    GridIndex _gaze;
};

/// The error of a finger along one axis; 1 is a usual error. Small errors are the most likely.
double Error(engine::RandomSource& random) {
    double sum = -6;
    for (int i = 0; i < 12; ++i) sum += random.Double();
    return sum;
}

/// Whether a person who reads every way correctly loses because of the fingers alone.
bool LosesBySlips(ReleaseRules rules, float distance, double miss, engine::RandomSource& random) {
    std::vector<bool> mistaken(rules.ArrowCount());
    for (int mistakes = 0; !rules.IsEmpty();) {
        const std::vector<int> free = rules.Releasable();
        const auto dots = rules.Dots(free[random.Int(0, static_cast<int>(free.size()))]);
        const GridIndex aim =
            random.Int(0, 2) == 0 ? dots.back() : dots[random.Int(0, static_cast<int>(dots.size()))];
        const double x = aim.X + miss / distance * Error(random), y = aim.Y + miss / distance * Error(random);
        const int meant =
            gameplay::FindMeantArrow(rules, {{static_cast<float>(x), static_cast<float>(y)}, distance});
        if (meant < 0) continue;
        if (rules.CanLeave(meant)) {
            rules.Remove(meant);
        } else if (!mistaken[meant]) {
            mistaken[meant] = true;
            if (++mistakes == Lives) return true;
        }
    }
    return false;
}

/// The share of tries that are lost by fingers alone. After a few tries it is clear for most levels whether
/// they are above or below the limit. Only levels near the limit need many tries.
double ShareLostBySlips(const ReleaseRules& rules, float distance, double miss) {
    constexpr int mostTries = 10 * People;
    engine::RandomSource random(1);
    int lost = 0;
    for (int tries = 1;; ++tries) {
        lost += LosesBySlips(rules, distance, miss, random);
        if (tries % People != 0) continue;
        const double share = static_cast<double>(lost) / tries;
        const double error = std::sqrt(MostSlips * (1 - MostSlips) / tries);
        if (tries == mostTries || std::abs(share - MostSlips) > 3 * error) return share;
    }
}

int CountLures(ReleaseRules rules, engine::RandomSource& random) {
    std::vector<bool> lured(rules.ArrowCount());
    while (!rules.IsEmpty()) {
        for (int i = 0; i < rules.ArrowCount(); ++i) {
            if (!rules.IsOnField(i)) continue;
            const Way way = LookAhead(rules, i);
            if (way.Blocker >= 0 && way.Clear >= QuickGame::LongWay) lured[i] = true;
        }
        const std::vector<int> free = rules.Releasable();
        rules.Remove(free[random.Int(0, static_cast<int>(free.size()))]);
    }
    return static_cast<int>(std::ranges::count(lured, true));
}

}  // namespace

Slips LostBySlips(const gameplay::LevelData& level) {
    const ReleaseRules start(level);
    Slips lost{};
    if (!CanBeFinished(start)) return lost;
    for (std::size_t i = 0; i < Screens.size(); ++i) {
        const auto& [device, name, open] = Screens[i];
        const engine::DeviceProfile& profile = *engine::FindProfile(device);
        const double miss = Miss * profile.Dpi / 25.4 / profile.Scale;
        const gameplay::BoardPlacement placement{
            {static_cast<float>(level.FieldWidth), static_cast<float>(level.FieldHeight)}, open};
        lost[i] = ShareLostBySlips(start, placement.FirstDistance(), miss);
    }
    return lost;
}

gameplay::LevelDifficulty Classify(const gameplay::LevelData& level) {
    using enum gameplay::LevelDifficulty;
    constexpr double veryEasy = 38;  // a value of Measures::Difficulty
    const double chance = WatchPeoplePlay(level).Chance;
    if (chance < 0.4) return Expert;
    if (chance < 0.7) return Hard;
    if (chance < 0.925) return Medium;
    return Measure(level).Difficulty < veryEasy ? Basic : Easy;
}

Outlook WatchPeoplePlay(const gameplay::LevelData& level) {
    const ReleaseRules start(level);
    engine::RandomSource random(1);
    Outlook outlook;
    if (!CanBeFinished(start)) return outlook;
    for (int i = 0; i < People; ++i) {
        Onlooker person(start, random);
        person.Play();
        outlook.Looks += person.Looks;
        outlook.Mistakes += person.Mistakes;
        outlook.Chance += person.Mistakes < Lives;
    }
    for (double* each : {&outlook.Looks, &outlook.Mistakes, &outlook.Chance}) *each /= People;
    constexpr int games = 16;
    for (int i = 0; i < games; ++i) outlook.Lures += static_cast<double>(CountLures(start, random)) / games;
    return outlook;
}

}  // namespace tools
