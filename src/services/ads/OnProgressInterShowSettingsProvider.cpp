#include "services/ads/OnProgressInterShowSettingsProvider.h"

#include "gameplay/ErrorAnalytics.h"
#include "platform/config/IConfigController.h"
#include "services/Constants.h"

namespace services {

void OnProgressInterShowSettingsProvider::UpdateSettings() {
    const auto read = [this](std::string_view key, auto& value) {
        const auto remote = _config->TryGetValue<std::remove_reference_t<decltype(value)>>(key);
        if (remote) value = *remote;
        return remote.has_value();
    };
    using namespace Constants::ConfigKeys;
    OnProgressInterShowSettings settings;
    if (!read(GameProgressInterDelayKey, settings.ShowInterval) ||
        !read(GameProgressInterAffectedByAllIntersKey, settings.AllIntersAffectsInterval) ||
        !read(GameProgressInterAffectedByRewardedKey, settings.RewardedAffectsInterval) ||
        !read(GameProgressInterAffectedByCrossPromoKey, settings.CrossPromoAffectsInterval)) {
        gameplay::ErrorAnalytics::SendHandledException("game_inter_show_settings",
            platform::HandledExceptionReason::no_data,
            {},
            "Failed to update settings from config.");
        return;
    }
    if (settings == _activeSettings) return;
    _activeSettings = settings;
    SettingsUpdated.Raise(_activeSettings);
}

}  // namespace services
