#include "services/rateus/RateUsLogicController.h"

#include "core/storage/OldData.h"
#include "engine/base/Clock.h"
#include "engine/data/Json.h"
#include "engine/data/ValueText.h"
#include "engine/net/Reachability.h"
#include "platform/config/IConfigController.h"
#include "platform/native/IQuellUtils.h"

#include <algorithm>
#include <numeric>
#include <string>
#include <utility>

namespace services {

namespace {

using engine::Duration;
using RateUsAnalytics::RateFailedReason;

constexpr std::uint64_t LocalTime = std::uint64_t{1} << 63;
constexpr std::uint64_t TicksOfTime = (std::uint64_t{1} << 62) - 1;

/// Whether an event was less than this number of days ago. `since` is the time since the event; none: it has
/// never happened.
bool IsTooSoon(int days, std::optional<Duration> since) {
    return days > 0 && since && *since < Duration::Days(days);
}

std::optional<Duration> SinceSeconds(std::int64_t seconds) {
    if (seconds <= 0) return std::nullopt;
    return Duration::Seconds(static_cast<double>(seconds));
}

/// The numbers in a text such as "3, 10". None if anything else is in it.
std::vector<int> NumbersIn(std::string text) {
    std::vector<int> numbers;
    text += ',';
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view number = engine::Trim(engine::TakeUntil(',', rest));
        if (!engine::ParseWhole(number, numbers.emplace_back())) return {};
    }
    return numbers;
}

}  // namespace

RateUsLogicController::RateUsLogicController(const RateUsConfig& defaults,
    core::LocalStorage& storage,
    const platform::IConfigController& remote,
    const platform::IQuellUtils& utils)
    : _defaults(defaults), _remote(remote), _utils(utils),
      _data(storage, "com.quellmoor.rateus", "rateus_data"), _isNew(!_data.IsOnDisk()) {
    if (_isNew) TakeOverOldValues(storage);
}

void RateUsData::Fields(engine::Visitor& visit) {
    VISIT(SuccessCounter, ActualImpressionIndex, LastShowSuccess, TimeAfterShowingRate);
    visit("failedCounter", RateLevelFail);
    visit("alreadyRated", IsAlreadyRated);
}

void RateUsLogicController::MigrateFromCustomRate(RateUsData counted) {
    if (!std::exchange(_isNew, false)) return;
    counted.PreferredLanguageCode = _data->PreferredLanguageCode;
    *_data = std::move(counted);
    _data.SaveLater();
}

/// Takes over the counts of older versions of the game, which saved each count as a value of its own.
void RateUsLogicController::TakeOverOldValues(core::LocalStorage& storage) {
    core::OldData old(storage);
    bool isAny = false;
    const auto take = [&]<class T>(std::string_view key, T& field) {
        const auto value = old.Value<T>(_oldValues, key);
        if (value) field = *value;
        isAny = isAny || value;
    };
    std::int32_t nextWin = 1;
    std::string losses;
    take("rate_showing_count", nextWin);
    take("rate_actual_impression_index", _data->ActualImpressionIndex);
    take("rate_last_show_Index", _data->LastShowSuccess);
    take("rate_actual_level_fail_array", losses);
    take("rate_time", _data->TimeAfterShowingRate);
    take("rate_preferred_language_code", _data->PreferredLanguageCode);
    _data->SuccessCounter = nextWin - 1;
    const engine::Json counts = engine::Json::Parse(losses).ValueOr({});
    for (const engine::Json& count : counts["Array"].Items()) _data->RateLevelFail.push_back(count.Whole());
    // The value "rate_already_rated" isn't deleted, because other code may read it, too.
    _data->IsAlreadyRated = _oldValues.GetValue("rate_already_rated", 0) == 1;
    if (isAny || _data->IsAlreadyRated) _data.SaveLater();
}

RateUsConfig RateUsLogicController::GetConfig() const {
    RateUsConfig config = _defaults;
    const auto read = [this](const char* key, int& value) { value = _remote.GetConfigValue(key, value); };
    int enabled = config.IsEnabled ? 1 : 0;
    read("rate_us_enabled", enabled);
    config.IsEnabled = enabled > 0;
    // The makers may leave this text empty. Then the game's own numbers stay.
    const auto impressions = NumbersIn(_remote.GetConfigValue("rate_us_impression", std::string()));
    if (!impressions.empty()) config.Impressions = impressions;
    std::ranges::sort(config.Impressions);
    read("rate_us_interval", config.Interval);
    read("rate_us_prev_level_counted", config.PrevLevelCounted);
    read("rate_us_actual_level_error", config.ActualLevelError);
    read("rate_us_prev_level_error", config.PrevLevelError);
    read("rate_us_days_after_rate", config.DaysAfterRate);
    read("rate_us_days_after_crash", config.DaysAfterCrash);
    read("rate_us_days_after_anr", config.DaysAfterAnr);
    // A remote value chooses a member of the enum by its number.
    const auto choose = [this](const char* key, auto& choice) {
        const int number = _remote.GetConfigValue(key, static_cast<int>(choice));
        using Choice = std::remove_reference_t<decltype(choice)>;
        if (number < 0 || number >= static_cast<int>(engine::NamesOf<Choice>().size()))
            return;  // this game has no member with that number
        choice = static_cast<Choice>(number);
    };
    choose("rate_us_custom_ui", config.Mode);
    choose("rate_us_no_button_mode", config.NoButtonMode);
    return config;
}

void RateUsLogicController::LevelEnded(bool isWon) {
    constexpr int mostCounted = 1000;  // the most levels whose lost attempts are remembered
    auto& losses = _data->RateLevelFail;
    losses.resize(static_cast<std::size_t>(std::clamp(GetConfig().PrevLevelCounted, 0, mostCounted)) + 2);
    if (isWon) {
        ++_data->SuccessCounter;
        losses.insert(losses.begin(), 0);
        losses.pop_back();
    } else {
        ++losses.front();
    }
    _data.SaveLater();
    _decision.reset();  // the decision from before this level no longer holds
    _decision = WhyNot();
}

void RateUsLogicController::PlayerAsked(bool isPlanned) {
    const RateUsConfig config = GetConfig();
    RateUsData& data = *_data;
    if (isPlanned) {
        if (!IsImpressionDue(config)) return;
        data.LastShowSuccess = data.SuccessCounter;
        if (data.ActualImpressionIndex < static_cast<int>(config.Impressions.size())) {
            ++data.ActualImpressionIndex;
        }
    }
    data.TimeAfterShowingRate =
        static_cast<std::int64_t>(LocalTime | static_cast<std::uint64_t>(engine::Clock().UtcNow().Ticks()));
    _data.SaveLater();
}

RateUsLogicController::Reasons RateUsLogicController::WhyNot() const {
    const RateUsConfig config = GetConfig();
    const bool canShow = CanShowRateUs(config);
    if (_decision && (!_decision->empty() || canShow)) return *_decision;
    if (!canShow) return {engine::IsOffline() ? RateFailedReason::no_internet : RateFailedReason::other};
    Reasons reasons = CheckConditions(config);
    if (reasons.empty() && !IsImpressionDue(config)) reasons = {RateFailedReason::other};
    return reasons;
}

void RateUsLogicController::SetPreferredLanguageCode(const std::string& code) {
    _data->PreferredLanguageCode = code;
    _data.SaveLater();
}

void RateUsLogicController::SetAsRated() {
    _data->IsAlreadyRated = true;
    _data.SaveLater();
}

bool RateUsLogicController::CanShowRateUs(const RateUsConfig& config) const {
    return !engine::IsOffline() && !_data->IsAlreadyRated && config.IsEnabled;
}

RateUsLogicController::Reasons RateUsLogicController::CheckConditions(const RateUsConfig& config) const {
    const RateUsData& data = *_data;
    Reasons reasons;
    const auto refuseIf = [&reasons](bool isRefused, RateFailedReason reason) {
        if (isRefused) reasons.insert(reason);
    };
    std::optional<Duration> sinceShown;
    if (data.TimeAfterShowingRate != 0) {
        const auto ticks = static_cast<std::uint64_t>(data.TimeAfterShowingRate) & TicksOfTime;
        sinceShown = engine::Clock().UtcNow() - engine::Date(static_cast<std::int64_t>(ticks));
    }
    using enum RateFailedReason;
    refuseIf(IsTooSoon(config.DaysAfterAnr, SinceSeconds(_utils.SecondsFromLastAnr())), anr);
    refuseIf(IsTooSoon(config.DaysAfterCrash, SinceSeconds(_utils.SecondsFromLastCrash())), crash);
    refuseIf(IsTooSoon(config.DaysAfterRate, sinceShown), days_after_rate);

    const auto& losses = data.RateLevelFail;
    if (losses.size() < 2) return reasons;  // the player hasn't played yet
    refuseIf(config.ActualLevelError >= 0 && losses[1] > config.ActualLevelError, level_failed);
    const int earlier = std::accumulate(losses.begin() + 2, losses.end(), 0);
    refuseIf(config.PrevLevelError >= 0 && earlier > config.PrevLevelError, previous_level_failed);
    return reasons;
}

bool RateUsLogicController::IsImpressionDue(const RateUsConfig& config) const {
    const RateUsData& data = *_data;
    const auto index = static_cast<std::size_t>(std::max(data.ActualImpressionIndex, 0));
    if (index < config.Impressions.size()) return data.SuccessCounter >= config.Impressions[index];
    return config.Interval >= 1 && data.SuccessCounter - data.LastShowSuccess >= config.Interval;
}

}  // namespace services
