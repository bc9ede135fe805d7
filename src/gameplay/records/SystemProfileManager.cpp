#include "gameplay/records/SystemProfileManager.h"

#include "core/data/ApplicationUtils.h"
#include "engine/base/Clock.h"
#include "engine/data/ValueText.h"
#include "engine/device/Device.h"
#include "platform/native/IQuellAppController.h"

namespace gameplay {

namespace {

// A date is saved as a number in decimal text. Its lower 62 bits are steps of 100 ns, the bits above say
// which clock it means. Local times are converted to UTC.
constexpr int KindShift = 62;
constexpr std::uint64_t TicksMask = (std::uint64_t{1} << KindShift) - 1;

std::string ToBinaryText(engine::Date date) {
    const auto kind = static_cast<std::uint64_t>(date.Kind());
    if (date.Kind() == engine::DateKind::Local) date = engine::Clock().ToUtc(date);
    const std::uint64_t bits = static_cast<std::uint64_t>(date.Ticks()) | kind << KindShift;
    return std::to_string(static_cast<std::int64_t>(bits));
}

engine::Date FromBinaryText(std::string_view text) {
    std::int64_t number = 0;
    if (!engine::ParseWhole(text, number)) return {};
    const auto bits = static_cast<std::uint64_t>(number);
    const auto ticks = static_cast<std::int64_t>(bits & TicksMask);
    switch (bits >> KindShift) {
    case 0:
        return engine::Date(ticks);
    case 1:
        return engine::Date(ticks, engine::DateKind::Utc);
    default:  // the numbers 2 and 3 both mean a local date
        return engine::Clock().ToLocal(engine::Date(ticks, engine::DateKind::Utc));
    }
}

}  // namespace

SystemProfileManager::SystemProfileManager(core::LocalStorage& storage)
    : _data(storage, core::ApplicationUtils::SaveDirectory(), "SystemProfileData") {}

engine::Date SystemProfileManager::InstallDate() const {
    return FromBinaryText(_data->InstallData);
}

void SystemProfileManager::Start(platform::IQuellAppController& app) {
    const bool isComplete = !_data->InstallData.empty() && !_data->InstallVersion.empty();
    if (_data->InstallData.empty()) _data->InstallData = ToBinaryText(app.InstallDate());
    if (_data->InstallVersion.empty()) _data->InstallVersion = engine::Device().Version();
    if (!isComplete) _data.SaveLater();
    SetInitialized();
}

}  // namespace gameplay
