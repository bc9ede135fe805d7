#include "dailychallenge/ui/MonthPage.h"

#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/server/DailyLevels.h"
#include "dailychallenge/ui/CupAndDays.h"
#include "dailychallenge/ui/DayCell.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Clone.h"

#include <string>

namespace dailychallenge {

namespace {

constexpr int DaysInWeek = DayGrid::Columns, Weeks = DayGrid::Rows;
// The days of a full month move one after another, like a wave: the seconds from one day to the next, and for
// the last day.
constexpr float WaveStep = 0.005f, WaveEnd = 0.8f;
constexpr float LeastForWeekdays = 440;  // units; lower pages don't show the names of weekdays

}  // namespace

void MonthPage::Fields(engine::Visitor& visit) {
    visit("day", _dayTemplate);
    visit("dayWithPicture", _dayWithPictureTemplate);
    VISIT(_cup, _title, _stars, _icon, _weekdays, _grid);
}

void MonthPage::Show(const MonthState& month, DailyChallengeFacade& game) {
    _game = &game;
    const auto& days = HasPictures() ? _dayWithPictureTemplate : _dayTemplate;
    if (HasPictures()) _icon->SetSprite(engine::Assets().Get<engine::Sprite>("icons/image.svg"));
    while (_days.size() < month.Days.size()) {
        auto& cell = *engine::Instantiate(*days, _grid.Get()).Get<DayCell>();
        cell.Tapped.Add(*this, [this, &cell] {
            Choose(&cell, true);
            _game->Play().Choose(cell.Day().Day);
        });
        _days.push_back(cell);
    }
    _month = month.Month;
    ShowTitle(month);
    ShowWeekdays();
    ShowDays(month);
    _cup->Show(month.Cup.AwardId, {.IsWon = month.Cup.IsWon() && month.Cup.IsReceived});
    OnEnable();
}

bool MonthPage::HasPictures() const {
    return _game && _game->Settings().Days == DayLook::Pictures;
}

/// Begins to draw the pictures of levels. `Show` can't, because it fills the page before it is visible.
void MonthPage::OnEnable() {
    _pictures.Stop();
    if (HasPictures()) _pictures = engine::Run(*this, [this] { return ShowPictures(); });
}

void MonthPage::ShowTitle(const MonthState& month) {
    _title->SetKey("month_" + month.Month.Format("MM") + "_year", {month.Month.Format("yyyy")});
    _stars->SetKey("awards_challenges_progress"_text,
        {std::to_string(month.Cup.Stars), std::to_string(month.Cup.Needed)});
}

void MonthPage::ShowWeekdays() {
    const auto& names = _weekdays->Children();
    while (names.size() < DaysInWeek) engine::Clone(*names.front(), _weekdays.Get());
    for (int i = 0; i < DaysInWeek; ++i) {
        const int day = (Calendar::FirstWeekDay() + i) % DaysInWeek + 1;  // 1: Sunday
        names[i]->Get<core::LocalizedSdfTextField>()->SetKey("dc_short_" + std::to_string(day));
    }
}

void MonthPage::ShowDays(const MonthState& month) {
    int place = month.EmptyCells;
    for (std::size_t i = 0; i < _days.size(); ++i, ++place) {
        DayCell& cell = *_days[i];
        cell.Show(month.Days[i]);
        const engine::Vec2 middle{(static_cast<float>(place % DaysInWeek) + 0.5f) / DaysInWeek,
            1 - (static_cast<float>(place / DaysInWeek) + 0.5f) / Weeks};
        engine::RectOf(cell.GetNode()).Anchors = {middle, middle};
    }
    _grid->Get<DayGrid>()->ScaleDays();
    if (_offered == month.DayToOffer && _chosen) return;
    _offered = month.DayToOffer;
    const DayCell* offered = nullptr;
    for (const auto& cell : _days) {
        if (cell->Day().Day == _offered) offered = cell.Get();
    }
    Choose(offered, false);
}

void MonthPage::Choose(const DayCell* chosen, bool isAnimated) {
    if (chosen && _chosen.Get() == chosen) return;
    if (isAnimated) DailyChallengeFacade::PlayClick();
    _chosen = {};
    for (const auto& cell : _days) {
        cell->SetChosen(cell.Get() == chosen, isAnimated);
        if (cell.Get() == chosen) _chosen = cell;
    }
}

std::optional<engine::Date> MonthPage::Chosen() const {
    return _chosen ? std::optional(_chosen->Day().Day) : std::nullopt;
}

const engine::Rect* MonthPage::PlaceOf(engine::Date day) const {
    for (const auto& cell : _days) {
        if (cell->Day().Day == day) return &engine::RectOf(cell->GetNode());
    }
    return nullptr;
}

float MonthPage::PlayWave() {
    float delay = 0;
    for (const auto& cell : _days) cell->Pulse(delay += WaveStep);
    return delay + WaveEnd;
}

engine::Routine MonthPage::ShowPictures() {
    // Draws one picture in each frame, because each takes some time.
    for (const auto& cell : _days) {
        // When a missing pack comes, the page is shown again.
        if (!cell->WantsPicture() || !_game->Levels().IsHere(cell->Day().Day)) continue;
        co_await engine::NextFrame();
        if (const auto level = _game->Levels().Find(cell->Day().Day)) cell->ShowPicture(*level);
    }
}

void MonthPage::OnResized() {
    _weekdays->SetActive(_weekdays->Parent()->Get<engine::Rect>()->Height() >= LeastForWeekdays);
}

}  // namespace dailychallenge
