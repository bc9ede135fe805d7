#include "engine/tween/Sequence.h"

#include "engine/tween/Timeline.h"
#include "engine/tween/TweenRunner.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

std::shared_ptr<Timeline> UnstartedTimeline(const Sequence& sequence) {
    return std::static_pointer_cast<Timeline>(TweenRunner::FindUnstarted(sequence));
}

void AddPart(Timeline& timeline, double time, const Tween& part, bool setsReference) {
    const auto motion = TweenRunner::FindUnstarted(part);
    if (!motion) return;
    if (motion->IsEndless()) throw std::logic_error("an endless tween can't be part of a sequence");
    Tweens().Release(*motion);
    // The delay of a single tween moves its start on the timeline. So parts joined to it start after the
    // delay, too.
    if (dynamic_cast<ValueMotion*>(motion.get())) time += std::exchange(motion->Delay, 0);
    if (setsReference) timeline.Reference = time;
    timeline.Add(time, motion);
}

}  // namespace

Sequence::Sequence(const Tracked& owner) {
    const auto timeline = std::make_shared<Timeline>();
    Tweens().Add(timeline, owner, typeid(owner));
    _motion = timeline;
}

Sequence& Sequence::Append(const Tween& part) {
    if (const auto timeline = UnstartedTimeline(*this)) AddPart(*timeline, timeline->Length, part, true);
    return *this;
}
Sequence& Sequence::Join(const Tween& part) {
    if (const auto timeline = UnstartedTimeline(*this)) AddPart(*timeline, timeline->Reference, part, true);
    return *this;
}
Sequence& Sequence::Insert(float time, const Tween& part) {
    if (const auto timeline = UnstartedTimeline(*this)) AddPart(*timeline, time, part, false);
    return *this;
}
Sequence& Sequence::Wait(float seconds) {
    if (const auto timeline = UnstartedTimeline(*this)) {
        timeline->Length += std::max(0.0f, seconds);
        timeline->Reference = timeline->Length;
    }
    return *this;
}
Sequence& Sequence::Call(std::function<void()> function) {
    if (const auto timeline = UnstartedTimeline(*this)) {
        timeline->Reference = timeline->Length;
        timeline->Add(timeline->Length, std::move(function));
    }
    return *this;
}
Sequence& Sequence::CallAt(float time, std::function<void()> function) {
    if (const auto timeline = UnstartedTimeline(*this)) timeline->Add(time, std::move(function));
    return *this;
}

}  // namespace engine
