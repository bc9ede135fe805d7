#include "tools/levels/QuickGame.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace tools {

QuickGame::Outcome QuickGame::Play(const std::vector<Line>& lines, const std::vector<int>& owners) {
    const std::size_t count = lines.size();
    _cursor.resize(count);
    _nextWaiting.resize(count);
    _firstWaiting.assign(count, -1);
    _gone.assign(count, false);
    _free.clear();
    _lured.assign(count, false);
    _lures = _inside = 0;
    int left = 0;
    for (std::size_t i = 0; i < count; ++i) {
        _gone[i] = lines[i].size() < 2;
        left += !_gone[i];
    }
    for (std::size_t i = 0; i < count; ++i) {
        if (_gone[i]) continue;
        _cursor[i] = lines[i].back();
        Advance(static_cast<int>(i), lines[i], owners);
    }

    Outcome outcome{.FreeAtStart = static_cast<int>(_free.size()), .Inside = _inside};
    int narrow = 0;
    for (std::size_t next = 0; next < _free.size(); ++next, --left) {
        const int free = static_cast<int>(_free.size() - next);
        outcome.Search += Log2(left + 1) - Log2(free + 1);
        narrow = free == 1 && left > 3 ? narrow + 1 : 0;
        outcome.Narrow += narrow;
        const int arrow = _free[next];
        _gone[arrow] = true;
        const std::size_t before = _free.size();
        for (int waiting = _firstWaiting[arrow]; waiting >= 0;) {
            const int freed = std::exchange(waiting, _nextWaiting[waiting]);
            Advance(freed, lines[freed], owners);
        }
        outcome.Burst = std::max(outcome.Burst, static_cast<int>(_free.size() - before));
    }
    outcome.Lures = _lures;
    outcome.Locked = left;
    if (!_free.empty()) outcome.Search /= static_cast<double>(_free.size());
    return outcome;
}

QuickGame::CoreOutcome QuickGame::WatchCore(
    const std::vector<Line>& lines, const std::vector<int>& owners, const std::vector<bool>& isCore) {
    if (lines.size() > MostLines) return {};
    _needed.assign(lines.size(), {});
    Numbers core, others;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (lines[i].size() > 1) (isCore[lines[i].back()] ? core : others).set(i);
    }
    if (core.none() || others.none()) return {};

    const auto all = static_cast<double>(others.count()), ofCore = static_cast<double>(core.count());
    // At first each arrow of the hidden picture counts as if it left before all other arrows. This stays so
    // if it never gets free.
    double sum = ofCore, first = 0;
    int barred = 0;
    for (const int arrow : _free) {  // each arrow comes after those that block it
        const Line& line = lines[arrow];
        const int step = line.back() - line[line.size() - 2];
        for (int place = line.back() + step; owners[place] != Edge; place += step) {
            const int owner = owners[place];
            if (owner == Empty || owner == arrow) continue;
            _needed[arrow] |= _needed[owner];
            _needed[arrow].set(owner);
        }
        if (others[arrow]) {
            barred += (_needed[arrow] & core).any();
            continue;
        }
        const double stillThere = (others & ~_needed[arrow]).count() / all;
        sum -= 1 - stillThere;
        first = std::max(first, stillThere);
    }
    return {(sum / ofCore + first) / 2, barred};
}

/// Searches for the next arrow in this arrow's way, from the place where it was blocked last.
void QuickGame::Advance(int arrow, const Line& line, const std::vector<int>& owners) {
    const int step = line.back() - line[line.size() - 2];
    for (int place = _cursor[arrow] + step;; place += step) {
        const int owner = owners[place];
        const int clear = (place - line.back()) / step - 1;
        if (owner == Edge) {
            _inside += clear >= LongWay;
            return _free.push_back(arrow);
        }
        if (owner == Empty || _gone[owner]) continue;
        if (owner == arrow) return;  // the arrow would hit itself, so it never gets free
        if (clear >= LongWay && !_lured[arrow]) {
            _lured[arrow] = true;
            ++_lures;
        }
        _cursor[arrow] = place;
        _nextWaiting[arrow] = std::exchange(_firstWaiting[owner], arrow);
        return;
    }
}

double QuickGame::Log2(int value) {
    while (static_cast<int>(_log2.size()) <= value) _log2.push_back(std::log2(_log2.size()));
    return _log2[value];
}

}  // namespace tools
