#include "tools/levels/LineCover.h"

#include "tools/levels/QuickGame.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

namespace tools {

LineCover::LineCover(
    const Shape& shape, Symmetry symmetry, const LineLooks& looks, engine::RandomSource& random)
    : _looksOf(looks), _random(random), _grid{shape.Width, shape.Height}, _symmetry(symmetry),
      _owners(_grid.Size(), QuickGame::Edge), _isCore(_grid.Size()) {
    for (int y = 0; y < _grid.Height; ++y) {
        for (int x = 0; x < _grid.Width; ++x) {
            _owners[_grid.At(x, y)] = QuickGame::Empty;
            _isCore[_grid.At(x, y)] = shape.IsCore(x, y);
            if (shape.Has(x, y)) _dots.push_back(_grid.At(x, y));
        }
    }
    const int right = symmetry == Symmetry::Free ? _grid.Width : _grid.Width / 2;
    for (int y = 0; y < _grid.Height; ++y) {
        for (int x = 0; x < right; ++x) {
            Line line;
            while (x < right && shape.Has(x, y) &&
                   (line.empty() || _isCore[line.back()] == shape.IsCore(x, y))) {
                line.push_back(_grid.At(x++, y));
            }
            if (line.empty()) continue;
            --x;  // the dot that ended the row may begin the next one
            Set(NewLine(), std::move(line));
            Keep();
        }
    }
}

bool LineCover::Step() {
    const int number = _owners[_dots[Random(static_cast<int>(_dots.size()))]];
    const int kind = Random(10);
    if (kind == 0) {
        TurnRound(number);
        return _lines[number].size() > 1;
    }
    return kind == 1 ? CutInTwo(number) : JoinAtEnd(number);
}

void LineCover::Keep() {
    if (!_unused.empty() && !_lines[_unused.back()].empty()) _unused.pop_back();
    for (const auto& [number, before] : _replaced) {
        const bool isCounted = _symmetry == Symmetry::Free || number % 2 == 0;
        if (isCounted && _lines[number].empty() && !before.empty()) _unused.push_back(number);
    }
    _replaced.clear();
}

void LineCover::Undo() {
    std::vector<Replaced> changes = std::exchange(_replaced, {});
    for (; !changes.empty(); changes.pop_back()) {
        SetOne(changes.back().Number, std::move(changes.back().Before));
    }
    _replaced.clear();
}

int LineCover::Image(int place) const {
    const int x = _grid.Width - 1 - _grid.X(place), y = _grid.Y(place);
    return _grid.At(x, _symmetry == Symmetry::Mirrored ? y : _grid.Height - 1 - y);
}

/// Returns the number of a line that isn't in use. It counts as used only after `Keep`.
int LineCover::NewLine() {
    if (_unused.empty()) {
        _unused.push_back(static_cast<int>(_lines.size()));
        const std::size_t count = _lines.size() + (_symmetry == Symmetry::Free ? 1 : 2);
        _lines.resize(count);
        _looks.resize(count);
    }
    return _unused.back();
}

void LineCover::Set(int number, Line line) {
    if (_symmetry != Symmetry::Free) {
        Line image(line.size());
        std::ranges::transform(line, image.begin(), [&](int place) { return Image(place); });
        SetOne(number ^ 1, std::move(image));
    }
    SetOne(number, std::move(line));
}

void LineCover::SetOne(int number, Line line) {
    Line& old = _lines[number];
    _arrows += (line.size() > 1) - (old.size() > 1);
    _holes += (line.size() == 1) - (old.size() == 1);
    for (const int dot : line) _owners[dot] = number;
    _allLooks -= _looks[number];
    _looks[number] = _looksOf.Cost(line);
    _allLooks += _looks[number];
    _replaced.push_back({number, std::exchange(old, std::move(line))});
}

void LineCover::TurnRound(int number) {
    Set(number, Line(_lines[number].rbegin(), _lines[number].rend()));
}

void LineCover::TurnSometimes(int number) {
    if (Random(3) == 0) TurnRound(number);
}

bool LineCover::CutInTwo(int number) {
    const Line line = _lines[number];
    const int size = static_cast<int>(line.size());
    if (size < 4) return false;
    const auto cut = line.begin() + 2 + Random(size - 3);
    const int other = NewLine();
    Set(number, Line(line.begin(), cut));
    Set(other, Line(cut, line.end()));
    TurnSometimes(number);
    TurnSometimes(other);
    return true;
}

/// Connects an end of this line with a neighbouring dot of any line, so that one line gets longer.
bool LineCover::JoinAtEnd(int number) {
    Line line = _lines[number];
    if (Random(2) == 0) std::ranges::reverse(line);
    const int end = line.back();
    const std::array steps{1, -1, _grid.Stride(), -_grid.Stride()};
    const int neighbor = end + steps[Random(4)];
    const int otherNumber = _owners[neighbor];
    if (otherNumber < 0 || _isCore[end] != _isCore[neighbor]) return false;

    if (otherNumber == number) {  // the line would become a loop, so it is opened behind the neighbour
        const auto behind = std::ranges::find(line, neighbor) + 1;
        if (line.end() - behind < 2) return false;
        std::reverse(behind, line.end());
        Set(number, std::move(line));
        TurnSometimes(number);
        return true;
    }
    if (_symmetry != Symmetry::Free && otherNumber == (number ^ 1)) return false;

    const double longest = _looksOf.IsWhole(end) ? _dots.size() : _looksOf.LongestLine() * 1.5;
    Line other = _lines[otherNumber];
    const bool isGivingEnd = Random(8) < 3;
    if (isGivingEnd) {
        if (line.size() == 2) return false;  // a single dot would be left
        if (other.front() == neighbor) std::ranges::reverse(other);
        if (other.back() != neighbor) return false;
        other.push_back(end);
        line.pop_back();
        if (other.size() > longest) return false;
        // The line that becomes shorter must give its dots away before the other line takes them.
        Set(number, std::move(line));
        Set(otherNumber, std::move(other));
    } else {  // the other line is cut, and its part with the neighbour joins this line
        if (Random(2) == 0) std::ranges::reverse(other);
        const auto cut = std::ranges::find(other, neighbor);
        if (cut - other.begin() == 1) return false;
        if (line.size() + (other.end() - cut) > longest) return false;
        line.insert(line.end(), cut, other.end());
        other.erase(cut, other.end());
        Set(otherNumber, std::move(other));
        Set(number, std::move(line));
    }
    const std::array changed{isGivingEnd ? number : otherNumber, isGivingEnd ? otherNumber : number};
    for (const int each : changed) {
        if (!_lines[each].empty()) TurnSometimes(each);
    }
    return true;
}

void LineCover::EndSymmetry(const std::vector<Line>& lines) {
    for (std::size_t i = 0; i < _lines.size(); ++i) SetOne(static_cast<int>(i), {});
    for (std::size_t i = 0; i < lines.size(); ++i) SetOne(static_cast<int>(i), lines[i]);
    _symmetry = Symmetry::Free;
    Keep();
}

bool LineCover::JoinPair(int pair, int way) {
    Line first = _lines[2 * pair], second = _lines[2 * pair + 1];
    if (first.empty() || second.empty()) return false;
    if (way & 1) std::swap(first, second);
    if (way & 2) {
        std::ranges::reverse(first);
        std::ranges::reverse(second);
    }
    const int gap = std::abs(first.back() - second.back());
    if (gap != 1 && gap != _grid.Stride()) return false;
    first.insert(first.end(), second.rbegin(), second.rend());
    SetOne(2 * pair + 1, {});
    SetOne(2 * pair, std::move(first));
    return true;
}

}  // namespace tools
