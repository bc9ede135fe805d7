#include "engine/tween/Timeline.h"

#include <algorithm>

namespace engine {

void Timeline::Insert(Item item) {
    Length = std::max(Length, item.End());
    const auto after =
        std::upper_bound(_items.begin(), _items.end(), item.Start, [](double start, const Item& other) {
            return start < other.Start;
        });
    _items.insert(after, std::move(item));
}

void Timeline::Add(double time, std::shared_ptr<Motion> part) {
    part->Parent = this;
    Insert({.Start = time, .Part = std::move(part)});
}

void Timeline::Add(double time, std::function<void()> call) {
    Insert({.Start = time, .Call = std::move(call)});
}

std::vector<std::shared_ptr<Motion>> Timeline::Parts() const {
    std::vector<std::shared_ptr<Motion>> parts;
    for (const Item& item : _items) {
        if (item.Part) parts.push_back(item.Part);
    }
    return parts;
}

double Timeline::Bent(int pass, double time) const {
    const double there = IsBackward(pass) ? Length - time : time;
    if (Ease == Curve() || there <= 0 || there >= Length) return there;
    return std::clamp(static_cast<double>(Ease(static_cast<float>(there / Length))) * Length, 0.0, Length);
}

void Timeline::MoveTo(Place place, Way way) {
    // With `Way::Near`, a sequence stays at the end of its current repetition, because the next one hasn't
    // begun.
    if (way == Way::Near && place.Pass > _pass) place = {_pass, Length};
    if (way == Way::Complete) {
        // Skips repetitions of the sequence that nobody will see. The last one that runs forwards isn't
        // skipped, because it brings the tweens of the sequence to their ends.
        _pass = std::max(_pass, IsBackward(place.Pass) ? place.Pass - 1 : place.Pass);
    }
    while (_pass < place.Pass) {
        if (IsBackward(_pass)) {
            Backward(0);
        } else {
            Forward(Length, way);
        }
        if (IsCut()) return;
        ++_pass;
        if (LoopKind == Loop::Restart) Undo();
    }
    while (_pass > place.Pass) {  // back to an earlier repetition, inside a sequence that runs backwards
        if (LoopKind == Loop::Restart || !IsBackward(_pass)) Undo();
        if (LoopKind == Loop::Restart || IsBackward(_pass)) Forward(Length, Way::Silent);
        --_pass;
    }
    const double to = Bent(place.Pass, place.Time);
    if (to < _place) {
        Backward(to);
    } else {
        Forward(to, IsBackward(place.Pass) ? Way::Silent : way);
    }
}

double Timeline::NextItemStop(double limit) const {
    double stop = Never;
    for (const Item& item : _items) {
        if (item.State == Item::Before) {
            if (item.Start <= std::min(limit + Hair, stop)) stop = std::max(item.Start, _place);
            break;  // parts are sorted by their start, so all others start later
        }
        if (item.State == Item::During) {
            // The next time at which something happens must be a little later than the current one.
            // Otherwise, rounding errors could cause an endless loop.
            const double next = item.Start + item.Part->NextStop(std::min(limit, stop) - item.Start);
            stop = std::min(stop, std::max(next, _place + Hair));
        }
    }
    return stop;
}

void Timeline::MoveParts(double to, Way way) {
    for (Item& item : _items) {
        if (item.State != Item::During) continue;
        item.Part->Seek(item.HasEnded(to) ? item.Part->Total() : to - item.Start, way);
        if (IsCut()) return;
    }
}

void Timeline::Forward(double to, Way way) {
    if (way == Way::Near) {
        _place = to;
        return MoveParts(to, way);
    }
    for (bool isThere = false; !isThere;) {
        const double next = NextItemStop(to);
        const double stop = std::min(next, to);
        isThere = stop >= to;
        // First moves all parts to the same time, so that a callback in one part sees the right values of the
        // others.
        if (next != Never) MoveParts(stop, Way::Near);
        MoveParts(stop, way);
        if (IsCut()) return;
        _place = stop;
        for (Item& item : _items) {
            if (item.State == Item::During && item.HasEnded(stop)) End(item, way);
            if (IsCut()) return;
        }
        for (Item& item : _items) {
            if (item.Start > stop + Hair) break;
            if (item.State != Item::Before) continue;
            if (item.Part) {
                item.State = Item::During;
                item.Part->Seek(0, way);
                if (!IsCut() && item.HasEnded(stop)) End(item, way);
                isThere = false;  // one more round, because the part may have callbacks at its very start
            } else {
                item.State = Item::After;
                if (way == Way::Play) Run(item.Call);
            }
            if (IsCut()) return;
        }
    }
}

void Timeline::End(Item& item, Way way) {
    item.State = Item::After;
    item.Part->Seek(item.Part->Total(), way);
    if (way != Way::Silent && !IsCut()) item.Part->Arrive();
}

void Timeline::Backward(double to) {
    for (auto item = _items.rbegin(); item != _items.rend(); ++item) {
        if (item->State == Item::Before || item->Start < to) continue;
        item->State = Item::Before;
        if (item->Part) item->Part->Rewind();
    }
    for (Item& item : _items) {
        if (item.State == Item::Before || !item.Part || item.End() <= to) continue;
        item.State = Item::During;
        item.Part->Seek(to - item.Start, Way::Silent);
    }
    _place = to;
}

void Timeline::Undo() {
    Backward(0);
}

void Timeline::Rewind() {
    Undo();
    _pass = 0;
}

double Timeline::RestInPass() const {
    if (IsBackward(_pass) || Ease != Curve()) return 0;
    double rest = Length - _place;
    for (const Item& item : _items) {
        // The sequence's parts are sorted by their start, so all others start later.
        if (item.State == Item::Before) return std::min(rest, item.Start - _place);
        if (item.State == Item::During) rest = std::min(rest, item.Part->RestsFor());
    }
    return rest;
}

double Timeline::NextStop(double limit) const {
    // A stopped sequence does nothing until its time is over.
    if (IsStopped()) return Motion::NextStop(limit);
    if (Time() < Delay - Hair) return Delay <= limit + Hair ? Delay : Never;
    const double passStart = Delay + _pass * Length;
    const double passEnd = passStart + Length <= limit + Hair ? passStart + Length : Never;
    if (IsBackward(_pass)) return passEnd;
    const double there = std::min(limit - passStart, Length);
    const double stop = NextItemStop(Bent(_pass, there));
    if (stop == Never) return passEnd;
    if (Ease == Curve()) return passStart + stop;
    // Finds the time that belongs to a place on the timeline, by halving, since the ease can't be reversed
    // directly.
    double before = std::max(0.0, Time() - passStart), after = there;
    for (int i = 0; i < 40; ++i) {
        const double middle = (before + after) / 2;
        (Bent(_pass, middle) < stop ? before : after) = middle;
    }
    return passStart + after;
}

}  // namespace engine
