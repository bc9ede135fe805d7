#include "dailychallenge/ui/DailyBanner.h"

#include "banners/frame/BannerFrame.h"
#include "core/container/ProjectContext.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/server/DailyLevels.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "engine/assets/Assets.h"
#include "engine/net/Reachability.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>

namespace dailychallenge {

namespace {

// The ring shows at most this share until the day is done, so that it never looks full.
constexpr float FullestRing = 0.95f;

/// Replaces the click of the banner's frame, which is the game's.
std::shared_ptr<const core::FeatureContent> OwnClick(const DailyChallengeSettings& settings) {
    auto own = std::make_shared<core::FeatureContent>();
    own->Sounds["button_click"] = settings.ClickSoundId;
    return own;
}

}  // namespace

void TodayArt::Fields(engine::Visitor& visit) {
    VISIT(_ring, _begun, _done, _button, _buttonText);
}

void TodayArt::Show(float progress) {
    const bool isDone = progress == 1;
    _done->SetActive(isDone);
    _ring->GetNode().SetActive(!isDone);
    _button->SetEnabled(!isDone);  // there is nothing to play, so the text stands alone
    _buttonText->SetColorKey(isDone ? "dc_banner_button_text_completed"_color : "text_banner_default"_color);
    for (const auto& part : _begun) part->SetActive(progress > 0);
    _ring->SetProgressValue(std::min(progress, FullestRing));
}

DailyBanner::DailyBanner(DailyChallengeFacade& game, Calendar& calendar)
    : _game(game), _banner({.OrderPriority = game.Settings().BannerOrderPriority,
                       .Template = engine::Assets().Get<engine::Template>("dailychallenge/banner"),
                       .Feature = OwnClick(game.Settings()),
                       .Fill = [this](banners::BannerFrame& frame) { Fill(frame); },
                       .Click = [this] { Tap(); }}) {
    calendar.Changed.Add(*this, [this] { _banner.Refresh(); });
    core::ProjectContext::GetInstance<platform::IQuellAppController>()->SessionStateChanged.Add(
        *this, [this](platform::QuellSessionState) { _banner.Refresh(); });
    _banner.Show();
}

void DailyBanner::Fill(banners::BannerFrame& frame) {
    const engine::Date today = Today();
    const float progress = _game.Progress().Of(today);
    frame.SetTitle("month_" + today.Format("MM") + "_day", {std::to_string(today.Day())});
    frame.SetButton(progress == 0   ? "dc_banner_play"_text
                    : progress == 1 ? "dc_banner_completed"_text
                                    : "dc_banner_continue"_text);
    frame.Own<TodayArt>().Show(progress);
    ReportShown();
}

void DailyBanner::ReportShown() {
    const int session = core::ProjectContext::GetInstance<platform::IQuellAppController>()->SessionNumber();
    const std::pair now{session, _game.Levels().IsHere(Today())};
    if (std::exchange(_reported, now) == now) return;
    const bool isFromFolder = !_game.Settings().LevelFolder.empty();
    Analytics.Send("dc_banner", {isFromFolder ? "" : now.second ? "ready" : "loading"});
}

void DailyBanner::Tap() const {
    const bool isDone = _game.Progress().IsDone(Today());
    const bool starts = !isDone && _game.Levels().IsHere(Today());
    _game.OnBannerClick.Raise(!starts);
    if (starts) {
        _game.Play().Press(Today(), PlayClickSource::banner);
        // If the pack was damaged, the level must be downloaded again. Only the calendar shows this wait.
        if (!_game.Play().IsWaiting()) return;
    }
    if (!isDone && engine::IsOffline()) Analytics.Send("dc_no_content", {PopupReason::no_internet});
    _game.Calendar().ChooseOpenMonth();
    _game.OpenCalendar({.From = ShowCalendarPlacement::banner, .PlaysAtOnce = !isDone});
}

}  // namespace dailychallenge
