#include "ui/kit/Countdown.h"

#include "core/container/ProjectContext.h"
#include "core/localization/TextIn.h"
#include "engine/base/Format.h"
#include "engine/draw/Camera.h"
#include "engine/layout/Rect.h"
#include "ui/kit/DynamicTimer.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

namespace ui {

namespace {

struct UnitPair {
    std::int64_t Seconds;  // this pair of time units is shown while at least this many seconds are left
    const char *Large, *Small;
    int (engine::Duration::*LargePart)() const;
    int (engine::Duration::*SmallPart)() const;
    double SmallSeconds;
};
// The beginning of the text keys for the time units. A key ends with d, h, m or s.
const std::string UnitKeys = "um_timer_";
constexpr UnitPair Pairs[] = {
    {86400, "d", "h", &engine::Duration::Days, &engine::Duration::Hours, 3600},
    {3600, "h", "m", &engine::Duration::Hours, &engine::Duration::Minutes, 60},
    {0, "m", "s", &engine::Duration::Minutes, &engine::Duration::Seconds, 1},
};

const UnitPair& PairFor(engine::Duration left) {
    return *std::find_if(std::begin(Pairs), std::end(Pairs) - 1, [left](const UnitPair& pair) {
        return left.Ticks >= pair.Seconds * engine::Duration::PerSecond;
    });
}

}  // namespace

std::string CountdownText(
    engine::Duration left, const core::LocalizationController& texts, const core::FeatureScope* scope) {
    if (left.Ticks < 0) return {};
    const UnitPair& pair = PairFor(left);
    return engine::Format("{0}{1} {2:00}{3}",
        (left.*pair.LargePart)(),
        core::TextIn(scope, texts, UnitKeys + pair.Large),
        (left.*pair.SmallPart)(),
        core::TextIn(scope, texts, UnitKeys + pair.Small));
}

void Countdown::Fields(engine::Visitor& visit) {
    VISIT(_textKey);
}

void Countdown::Follow(const core::Deadline& deadline, ITimerFormatter formatter) {
    _deadline = deadline;
    _formatter = std::move(formatter);
    if (Effective()) OnEnable();
}

void Countdown::OnCreate() {
    // The label's text changes with the language. The countdown must then write the time again.
    Get<core::LocalizedSdfTextField>()->Changed.Add(*this, &Countdown::Refresh);
}

void Countdown::OnEnable() {
    _ticks.Stop();
    // While seconds are shown, the hand of a clock beside the label moves each second.
    const engine::Node* beside = GetNode().Parent();
    const engine::Ref<DynamicTimer> clock = beside ? beside->Below<DynamicTimer>() : nullptr;
    _ticks = engine::Run(*this, [this, clock]() -> engine::Routine {
        while (_deadline) {
            Refresh();
            // The countdown's text is written again just after it must change. The player may set the
            // device's clock before that, so the text is also checked every ten seconds.
            const engine::Duration left = _deadline->Left();
            const double step = PairFor(left).SmallSeconds;
            // While the hand moves, the game must draw every frame. So the hand only moves while it is on the
            // screen.
            if (clock) {
                const bool isSeen = engine::IsOnScreen(engine::RectOf(clock->GetNode()));
                clock->SetEnabled(left.Ticks > 0 && step == 1 && isSeen);
            }
            const double untilChange =
                // A countdown that has ended may start again, so it is checked once a second.
                left.Ticks > 0 ? std::fmod(left.TotalSeconds(), _formatter ? 1 : step) + 0.001 : 1;
            co_await engine::RealSeconds(static_cast<float>(std::min(untilChange, 10.0)));
        }
    });
}

void Countdown::Refresh() {
    const auto* texts = core::ProjectContext::GetInstance<core::LocalizationController>();
    if (!_deadline || !texts) return;
    const engine::Duration left = _deadline->Left();
    std::string text =
        _formatter ? _formatter(left) : CountdownText(left, *texts, core::FeatureScope::Of(GetNode()));
    if (text == _shown) return;
    _shown = std::move(text);
    auto& label = *Get<core::LocalizedSdfTextField>();
    if (_textKey.empty()) {
        label.SetText(_shown);
    } else {
        label.SetKey(_textKey, {_shown});
    }
}

}  // namespace ui
