#include "services/scenes/GlobalFade.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Guarded.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"
#include "ui/windows/InputLocker.h"

#include <utility>

namespace services {

void GlobalFade::Fields(engine::Visitor& visit) {
    VISIT(_cover);
}

GlobalFade* GlobalFade::Instance() {
    return core::ProjectContext::TryGetInstance<GlobalFade>();
}

bool GlobalFade::IsCovering() {
    const GlobalFade* fade = Instance();
    return fade && (fade->_state == FadeState::Showing || fade->_state == FadeState::Shown);
}

void GlobalFade::PlayShow(Callback onComplete) {
    Play(true, std::move(onComplete));
}

void GlobalFade::PlayHide(Callback onComplete) {
    Play(false, std::move(onComplete));
}

void GlobalFade::Play(bool isShown, Callback onComplete) {
    if (!onComplete) onComplete = [] {};
    if (_state == (isShown ? FadeState::Shown : FadeState::Hidden)) return onComplete();

    const FadeState onTheWay = isShown ? FadeState::Showing : FadeState::Hiding;
    if (_state != onTheWay) {
        Kill(_fade, engine::Finish::Complete);
        _state = onTheWay;
        _cover->GetNode().SetActive(true);
        _fade = Fade(*_cover, isShown ? 1.f : 0.f, isShown ? ShowDuration : HideDuration)
                    .Ease(ui::DefaultCurve)
                    .OnComplete([this, isShown] {
                        Set(isShown);
                        for (const Callback& call : std::exchange(_onComplete, {})) {
                            engine::Guarded("after a fade", call);
                        }
                    });
    }
    _onComplete.push_back(std::move(onComplete));
}

void GlobalFade::Show() {
    Kill(_fade, engine::Finish::Complete);
    Set(true);
}

void GlobalFade::Hide() {
    Kill(_fade, engine::Finish::Complete);
    Set(false);
}

void GlobalFade::Set(bool isShown) {
    _cover->Alpha = isShown ? 1 : 0;
    _cover->GetNode().SetActive(isShown);
    _state = isShown ? FadeState::Shown : FadeState::Hidden;
}

bool IsScreenBeingLeft() {
    return ui::InputLocker::IsLocked() || GlobalFade::IsCovering();
}

}  // namespace services
