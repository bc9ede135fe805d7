#include "tools/levels/QuickGame.h"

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

    Outcome outcome{.FreeAtStart = static_cast<int>(_free.size())};
    int narrow = 0;
    for (std::size_t next = 0; next < _free.size(); ++next, --left) {
        const int free = static_cast<int>(_free.size() - next);
        outcome.Search += Log2(left + 1) - Log2(free + 1);
        narrow = free == 1 && left > 3 ? narrow + 1 : 0;
        outcome.Narrow += narrow;
        const int arrow = _free[next];
        _gone[arrow] = true;
        for (int waiting = _firstWaiting[arrow]; waiting >= 0;) {
            const int freed = std::exchange(waiting, _nextWaiting[waiting]);
            Advance(freed, lines[freed], owners);
        }
    }
    outcome.Locked = left;
    if (!_free.empty()) outcome.Search /= static_cast<double>(_free.size());
    return outcome;
}

/// Looks along the arrow's way from where it was blocked last.
void QuickGame::Advance(int arrow, const Line& line, const std::vector<int>& owners) {
    const int step = line.back() - line[line.size() - 2];
    for (int place = _cursor[arrow] + step;; place += step) {
        const int owner = owners[place];
        if (owner == Edge) return _free.push_back(arrow);
        if (owner == Empty || _gone[owner]) continue;
        if (owner == arrow) return;  // it would run into itself: never gets free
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
