#include "proverb/ProverbFacade.h"

#include "banners/carousel/BannersProviderController.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "platform/config/IConfigController.h"
#include "proverb/ProverbWindow.h"
#include "services/analytics/AnalyticsEvents.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/UiSceneSettings.h"

#include <utility>

namespace proverb {

namespace {

constexpr services::AnalyticsEvent Events[] = {
    {"proverb_show", "number"},
};
constexpr services::AnalyticsEvents Analytics{Events, "1.0.0"};

}  // namespace

void ProverbFacade::Start(core::LocalStorage& storage,
    core::LocalizationController& texts,
    platform::IConfigController& config,
    platform::VNetwork& network) {
    _texts = &texts;
    _data.emplace(storage, "com.quellmoor.proverb", "ModuleData");
    _saying.emplace(*this, network);
    storage.UserDataRemoved.Add(*this, [this] {
        if (_banner) _banner->Hide();  // without a saying, it would open an empty page
    });
    const auto follow = [this, &config] { Switch(config.GetConfigValue("proverb_enabled", 1) == 1); };
    config.ConfigUpdated.Add(*this, follow);
    follow();
    SetInitialized();
}

void ProverbFacade::Switch(bool isOn) {
    if (std::exchange(_isOn, isOn) == isOn) return;
    if (isOn) {
        Join();
    } else {
        _game.End();
    }
}

void ProverbFacade::Join() {
    using services::PopupPlace, services::ProjectScenes;
    _game.AddPopups({.Changed = _came,
        .Show = [this](auto place) { return place == PopupPlace::MainScreen && HasNew() && OpenWindow(); }});
    _game.AddReminders(*this);
    _banner.emplace(banners::BannerData{.OrderPriority = 10,
        .Template = engine::Assets().Get<engine::Template>("proverb/banner"),
        .Click = [this] { OpenWindow(); }});
    if ((*_data)->Number > 0) _banner->Show();  // without a saying there is no banner yet
    _game.AddTo<banners::BannersProviderController>(*_banner);
    _game.AddWindows({ProjectScenes::Menu}, engine::Assets().Get<ui::UiSceneSettings>("proverb/windows"));
    _game.AddScreen({"proverb", [this] { services::OnMainScreen([this] { OpenWindow(); }); }});
    AskServer();
}

void ProverbFacade::AskServer() {
    _saying->Get({.Url = _setup.Settings->Server + "today?language=" + _texts->GetLanguage().Code},
        [this](const platform::AskResult<Saying>& result) {
            if (!result || !result->New) return;  // without a new saying, yesterday's is still shown
            const Saying& news = *result->New;
            if (news.Number <= 0 || news.Text.empty()) return;
            (*_data)->Number = news.Number;
            (*_data)->Text = news.Text;
            _data->SaveLater();
            _banner->Show();
            _came.Raise();
        });
}

bool ProverbFacade::OpenWindow() {
    auto& data = **_data;
    auto& windows = *core::ProjectContext::GetInstance<ui::IWindowsManager>();
    if (!windows.Open<ProverbWindow>(data.Text, {.IsPopup = true})) return false;
    if (HasNew()) Analytics.Send("proverb_show", {data.Number});
    data.SeenNumber = data.Number;
    _data->SaveLater();
    return true;
}

std::vector<services::LocalNotificationData> ProverbFacade::GetNotifications() {
    constexpr auto evening = engine::Duration::Minutes(18 * 60 + 58);
    // Other reminders may be for the same second. This one is preferred to those of events and tournaments.
    return {{.Priority = services::NotificationPriority{6},
        .Title = _texts->GetValueByKey("proverb_title"_text),
        .Body = _texts->GetValueByKey("proverb_reminder"_text),
        .TimeToShow = engine::Clock().Now().Midnight().AddDays(1) + evening}};
}

}  // namespace proverb
