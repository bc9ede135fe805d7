#include "screens/rewarded/BottomPopupAnimation.h"

#include "engine/layout/LayoutPass.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <utility>

namespace screens {

void BottomPopupAnimation::Fields(engine::Visitor& visit) {
    VISIT(_back, _content, _panel);
}

void BottomPopupAnimation::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    engine::Kill(_animation);
    showLogic();
    engine::LayOutNow(*_panel);
    auto& place = engine::RectOf(_content->GetNode());
    _animation = engine::Sequence(*this)
                     .Append(engine::Fade(*_back, _back->Color.A, 0.3f).From(0).Ease(ui::DefaultCurve))
                     .Insert(0, engine::Fade(*_content, 1, 0.2f).From(0).Ease(ui::DefaultCurve))
                     .Insert(0, engine::MoveY(place, 0, 0.35f).From(HalfHidden()).Ease(ui::Pop))
                     .Unscaled()
                     .OnComplete(std::move(onComplete));
}

void BottomPopupAnimation::PlayHide(ui::Callback hideLogic, ui::Callback onComplete) {
    engine::Kill(_animation);
    auto& place = engine::RectOf(_content->GetNode());
    _animation = engine::Sequence(*this)
                     .Append(engine::Fade(*_back, 0, 0.2f).Ease(ui::DefaultCurve))
                     .Insert(0, engine::Fade(*_content, 0, 0.2f).Ease(ui::DefaultCurve))
                     .Insert(0, engine::MoveY(place, HalfHidden(), 0.4f).Ease(ui::DefaultCurve))
                     .Unscaled()
                     .OnComplete([hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
                         hideLogic();
                         onComplete();
                     });
}

}  // namespace screens
