#pragma once

#include "core/runtime/CoreDeviceOrientationManager.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/ui/CupToast.h"
#include "dailychallenge/ui/MonthPage.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/tween/Tween.h"
#include "ui/kit/Pager.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/kit/TabBarController.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <optional>
#include <string_view>
#include <vector>

namespace dailychallenge {

struct CalendarData {
    DailyChallengeFacade* Game = nullptr;
    CalendarOpening Opening;
};

/// The calendar with its months, and Play for the chosen day. When it opens, it first shows what is new, one
/// thing after another: a star flies to its day, full months give their cups, and a tutorial opens on the
/// first visit.
class CalendarWindow final : public ui::AbstractWindowViewController, public ui::IOpen<CalendarData> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "dc_calendar"; }
    void Open(CalendarData data) override;

protected:
    void OnInit() override;
    void ShowLogic(const ui::Callback& onComplete) override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void AfterHide() override;
    void OnEscape() override;

private:
    // ---- The pages of the months
    const std::vector<MonthState>& Months() const { return _data.Game->Calendar().Months(); }
    void FillPages();
    void Refresh();
    MonthPage& Page(int month) const { return *_months[month]; }
    MonthPage& CurrentPage() const { return Page(_pages->CurrentPage()); }
    void TurnTo(int month, std::string_view by);
    void MonthShown(std::string_view by);
    void ShowArrows(bool isAnimated);
    void ShowFlare();
    void ShowDynamicFlares();
    void KeepOrientationWhileTurning();

    // ---- Animations and windows that open without a tap
    void GoOn();
    void LandStar(ui::Flight& star, engine::Date day);
    void GiveCup(int month);
    void ShowTutorial();

    void PressPlay();
    void ShowWaiting();
    void Leave(ui::TabBarButtonType tab);

    std::shared_ptr<const engine::Template> _monthTemplate;
    engine::Ref<ui::Pager> _pages;
    engine::Ref<ui::PressableButton> _previous, _next;
    engine::Ref<ui::QuellAnimatedButton> _play;
    engine::Ref<engine::CanvasGroup> _waiting, _hint;  // shown while a pack is downloaded
    engine::Ref<engine::CanvasGroup> _flare;           // the light behind the cup of a full month
    // Lights that are there only while the cup's picture is, and how bright the template has them.
    std::vector<engine::Ref<engine::CanvasGroup>> _dynamicFlares;
    std::vector<float> _flareAlphas;
    bool _hasDynamicFlares = true;
    engine::Ref<ui::TabBarController> _tabBar;
    engine::Ref<CupToast> _toast;

    CalendarData _data;
    std::vector<engine::Ref<MonthPage>> _months;  // the pages by month; null for pages that weren't made yet
    bool _isWaiting = false;
    engine::Tween _wait, _flareFade;
    std::optional<core::KeptOrientation> _keptOrientation;  // until all that is new was shown
};

}  // namespace dailychallenge
