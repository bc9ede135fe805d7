#include "events/core/ui/BeforeWin.h"

#include "core/container/ProjectContext.h"
#include "engine/input/Button.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <utility>

namespace events {

void BeforeWin::Fields(engine::Visitor& visit) {
    VISIT(_seconds);
}

bool BeforeWin::Play(const EventFace& event, ui::Callback done) {
    const auto picture = event.Get<engine::Template>("before_win");
    auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
    const auto* own = picture ? picture->Peek<BeforeWin>() : nullptr;
    // The event's picture isn't shown if its component is switched off, because a tap couldn't end it then.
    const bool isAwake = own && own->Enabled() && picture->Root().Active();
    if (!isAwake || !windows) return false;
    engine::Node& shown = engine::Instantiate(*picture, &windows->Ground());
    shown.GetOrAdd<core::FeatureScope>().Use(event.Content->Feature());
    shown.Get<BeforeWin>()->_done = std::move(done);
    return true;
}

void BeforeWin::OnStart() {
    constexpr float fade = 0.25f, longest = 5;
    auto& group = GetNode().GetOrAdd<engine::CanvasGroup>();
    group.Alpha = 0;
    _show = engine::Sequence(*this)
                .Append(engine::To(group, &engine::CanvasGroup::Alpha, 1.f, fade))
                .Wait(std::clamp(_seconds, 0.f, longest))
                .OnComplete([this] { End(); });
    if (auto* button = Get<engine::Button>()) button->OnClick.Add(*this, &BeforeWin::End);
}

/// Fades out the event's picture, while the win screen opens below it.
void BeforeWin::End() {
    constexpr float fade = 0.4f;
    engine::Kill(_show);
    const auto done = std::exchange(_done, {});
    if (!done) return;
    done();
    auto& group = *Get<engine::CanvasGroup>();
    group.BlocksTouches = false;
    GetNode().SetLast();
    _show = engine::Fade(group, 0, fade).OnComplete([this] { engine::Destroy(GetNode()); });
}

}  // namespace events
