#pragma once

#include "core/serializer/StoredForm.h"
#include "gameplay/modes/GameMode.h"

#include <cstdint>
#include <map>
#include <string>

namespace gameplay {

// A field that an older game didn't save keeps the value that is written here. The profile managers set the
// values for a new player.

/// The player's settings.
struct UserProfileData {
    bool IsSound = true;
    bool IsMusic = true;
    bool IsAutolock = false;  // the device may lock its screen as usual
    bool IsVibration = true;
    bool IsAdsEnabled = false;
    bool HasAnyZendeskTickets = false;
    std::uint8_t NotificationIndex = 0;  // the number of the next text for notifications
};

/// The player's progress.
struct GameProfileData {
    std::map<GameMode, std::uint32_t> LevelsCompleted;
    std::map<GameMode, std::uint32_t> LevelsAttempts;
    bool IsZoomTutorialCompleted = false;
    std::uint32_t HintsCount = 2;
    std::uint32_t TotalPlayedMinutes = 0;
    std::string CurrentSequence = "default";  // the level order in use
};

/// Facts about the first start of the game.
struct SystemProfileData {
    std::string InstallData;  // a date; `SystemProfileManager` describes its form
    std::string InstallVersion;
};

/// Settings for developers, each with a name and a value.
struct DevProfileData {
    std::map<std::string, std::int32_t> Ints;
    std::map<std::string, float> Floats;
    std::map<std::string, std::string> Strings;
    std::map<std::string, bool> Bools;
};

}  // namespace gameplay

template <>
inline constexpr auto core::StoredForm<gameplay::UserProfileData> = core::Record({.Container = 1, .Class = 1},
    core::Stored(0, &gameplay::UserProfileData::IsSound),
    core::Stored(1, &gameplay::UserProfileData::IsMusic),
    core::Stored(2, &gameplay::UserProfileData::IsAutolock),
    core::Stored(3, &gameplay::UserProfileData::IsVibration),
    core::Stored(4, &gameplay::UserProfileData::IsAdsEnabled),
    core::Stored(5, &gameplay::UserProfileData::HasAnyZendeskTickets),
    core::Stored(6, &gameplay::UserProfileData::NotificationIndex));

template <>
inline constexpr auto core::StoredForm<gameplay::GameProfileData> = core::Record({.Container = 2, .Class = 2},
    core::Stored(0, &gameplay::GameProfileData::LevelsCompleted),
    core::Stored(1, &gameplay::GameProfileData::LevelsAttempts),
    core::Stored(2, &gameplay::GameProfileData::IsZoomTutorialCompleted),
    core::Stored(3, &gameplay::GameProfileData::HintsCount),
    core::Stored(5, &gameplay::GameProfileData::TotalPlayedMinutes),
    core::Stored(6, &gameplay::GameProfileData::CurrentSequence));

template <>
inline constexpr auto core::StoredForm<gameplay::SystemProfileData> = core::Record(
    {.Container = 3, .Class = 3},
    core::Stored(0, &gameplay::SystemProfileData::InstallData),
    core::Stored(1, &gameplay::SystemProfileData::InstallVersion));

template <>
inline constexpr auto core::StoredForm<gameplay::DevProfileData> = core::Record({.Container = 8, .Class = 8},
    core::Stored(1, &gameplay::DevProfileData::Ints),
    core::Stored(2, &gameplay::DevProfileData::Floats),
    core::Stored(3, &gameplay::DevProfileData::Strings),
    core::Stored(4, &gameplay::DevProfileData::Bools));
