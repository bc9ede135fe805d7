#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

namespace dailychallenge {

struct CalendarData {
    DailyChallengeFacade* Game = nullptr;
    CalendarOpening Opening;
};

/// The months and their days.
class CalendarWindow final : public ui::AbstractWindowViewController, public ui::IOpen<CalendarData> {
public:
    static void Fields(CalendarWindow& self, engine::Visitor& visit);

    std::string ScreenId() const override { return "dc_calendar"; }
    void Open(CalendarData data) override;

protected:
    void OnInit() override;
    void OnSubscribe() override;

private:
    void Show();

    engine::Ref<core::LocalizedSdfTextField> _month;
    engine::Ref<engine::Label> _stars;
    engine::Ref<ui::QuellAnimatedButton> _play;
    CalendarData _data;
};

}  // namespace dailychallenge
