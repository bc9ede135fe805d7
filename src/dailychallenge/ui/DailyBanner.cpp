#include "dailychallenge/ui/DailyBanner.h"

#include "banners/frame/BannerFrame.h"
#include "core/container/ProjectContext.h"
#include "dailychallenge/state/Calendar.h"
#include "dailychallenge/state/TodayBanner.h"
#include "engine/assets/Assets.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>

namespace dailychallenge {

namespace {

constexpr float FullestRing = 0.95f;  // as long as the day isn't done

}  // namespace

void TodayArt::Fields(engine::Visitor& visit) {
    VISIT(_ring, _begun, _done);
}

void TodayArt::Show(float progress) {
    const bool isDone = progress == 1;
    _done->SetActive(isDone);
    _ring->GetNode().SetActive(!isDone);
    for (const auto& part : _begun) part->SetActive(progress > 0);
    _ring->SetProgressValue(std::min(progress, FullestRing));
}

DailyBanner::DailyBanner(Calendar& calendar, TodayBanner& today)
    : _today(today), _banner({.OrderPriority = 1,
                         .Template = engine::Assets().Get<engine::Template>("dailychallenge/banner"),
                         .Fill = [this](banners::BannerFrame& frame) { Fill(frame); },
                         .Click = [this] { _today.Tap(); }}) {
    calendar.Changed.Add(*this, [this] { _banner.Refresh(); });
    _banner.FocusChanged.Add(*this, [this](bool hasFocus) {
        if (hasFocus) _today.Shown();
    });
    core::ProjectContext::GetInstance<platform::IQuellAppController>()->SessionStateChanged.Add(
        *this, [this](platform::QuellSessionState state) {
            if (state == platform::QuellSessionState::started && _banner.HasFocus()) _today.Shown();
        });
    _banner.Show();
}

void DailyBanner::Fill(banners::BannerFrame& frame) const {
    const TodayState now = _today.Now();
    frame.SetTitle("month_" + now.Day.Format("MM") + "_day", {std::to_string(now.Day.Day())});
    frame.SetButton(now.ButtonTextKey);
    frame.Own<TodayArt>().Show(now.Progress);
}

}  // namespace dailychallenge
