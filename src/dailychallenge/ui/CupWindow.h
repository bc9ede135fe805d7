#pragma once

#include "awards/ui/AwardPicture.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "dailychallenge/state/Calendar.h"
#include "dailychallenge/ui/CupToast.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Particles.h"
#include "engine/tween/Tween.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <vector>

namespace dailychallenge {

struct CupData {
    MonthState Month;
    engine::Ref<const engine::Rect> From;  // the cup's place in the calendar
};

/// Shows the cup of a full month. It comes out of the calendar and gets its colors.
class CupWindow final : public ui::AbstractWindowViewController,
                        public ui::IOpen<CupData>,
                        public ui::IShowAnimation {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "dc_get_award"; }
    void Open(CupData data) override;

    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnEscape() override { Close(); }

private:
    void Close();
    void ShowFlares();

    engine::Ref<engine::Rect> _cup;
    // The cup without and with its colors, one behind the other.
    engine::Ref<awards::AwardPicture> _locked, _won;
    // What fades in: `_light` is the window's background, `_appearing` are the texts and the button.
    std::vector<engine::Ref<engine::CanvasGroup>> _light, _appearing;
    std::vector<engine::Ref<engine::CanvasGroup>> _flares;  // lights that wait for the cup's picture
    engine::Ref<core::LocalizedSdfTextField> _stars, _text;
    engine::Ref<ui::QuellAnimatedButton> _collect;
    engine::Ref<engine::Particles> _particles;
    engine::Ref<CupToast> _toast;

    CupData _data;
    bool _canBeClosed = false;
    engine::Tween _animation;
};

}  // namespace dailychallenge
