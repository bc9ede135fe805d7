#include "dailychallenge/ui/CalendarWindow.h"

#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "ui/effects/Flight.h"

namespace dailychallenge {

void CalendarWindow::Fields(CalendarWindow& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("month", self._month);
    visit("stars", self._stars);
    visit("play", self._play);
}

void CalendarWindow::OnInit() {
    _play->OnClick.Add(*this, [this] {
        const auto& calendar = _data.Game->Calendar();
        const MonthState& month = calendar.Months()[static_cast<std::size_t>(calendar.OpeningMonth())];
        if (month.DayToOffer) {
            _data.Game->Play().Press(*month.DayToOffer, PlayClickSource::calendar, _play->GetNode());
        }
    });
}

void CalendarWindow::Open(CalendarData data) {
    _data = std::move(data);
    _data.Game->Calendar().Changed.Add(*this, &CalendarWindow::Show);
    Show();
}

void CalendarWindow::OnSubscribe() {
    Manager().SetOnEscape([] { services::Modes().Current().OpenMainScreen(); });
    if (ui::Flight* star = _data.Opening.Star.Get()) {
        star->To(engine::RectOf(_stars->GetNode()), {.Rise = 0.5f}, [this] {
            _data.Game->Calendar().StarHasLanded();
        });
    } else {
        _data.Game->Calendar().StarHasLanded();
    }
}

void CalendarWindow::Show() {
    const auto& calendar = _data.Game->Calendar();
    const MonthState& month = calendar.Months()[static_cast<std::size_t>(calendar.OpeningMonth())];
    _month->SetKey("month_" + month.Month.Format("MM") + "_year", {month.Month.Format("yyyy")});
    _stars->Text = std::to_string(month.Cup.Stars) + "/" + std::to_string(month.Cup.Needed);
}

}  // namespace dailychallenge
