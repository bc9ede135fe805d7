#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/base/EnumNames.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace events {

/// The types of packages that an event can have.
enum class EventPackageType : std::uint32_t { Banner = 1, Resources = 2, Localization = 3, Levels = 4 };
engine::AsWritten Names(EventPackageType);

/// The name of a type of package for analytics, such as "levels".
std::string NameInLog(EventPackageType type);

struct MasterConfigEventPackage {
    core::StoredEnum<EventPackageType> PackageType = EventPackageType::Banner;
    std::uint32_t PackageId = 0;
    std::uint32_t UpdatedAtUnix = 0;  // the package's version
    std::uint32_t SizeBytes = 0;
    std::string Url;        // the package's path below the address of a content network
    std::uint32_t Crc = 0;  // the package's checksum; 0: the file isn't checked

    bool operator==(const MasterConfigEventPackage&) const = default;
};
using PackageList = std::vector<MasterConfigEventPackage>;

/// The package of this type, or none if the list doesn't have it.
inline const MasterConfigEventPackage* FindPackage(const PackageList& packages, EventPackageType type) {
    const auto found =
        std::ranges::find(packages, core::StoredEnum(type), &MasterConfigEventPackage::PackageType);
    return found == packages.end() ? nullptr : &*found;
}

/// An award or avatar that the event can give, with its number in the event's balance.
struct MasterConfigEventAward {
    std::uint32_t AwardId = 0;
    std::uint32_t Value = 0;

    bool operator==(const MasterConfigEventAward&) const = default;
};
struct MasterConfigEventAvatar {
    std::uint32_t AvatarId = 0;
    std::uint32_t Value = 0;

    bool operator==(const MasterConfigEventAvatar&) const = default;
};

struct MasterConfigEventMeta {
    std::uint32_t EventType = 0;
    std::uint32_t EventId = 0;  // 0 isn't valid
    std::uint32_t UpdatedAtUnix = 0;
    std::string AnalyticsId;
    std::uint32_t DurationSec = 0;
    std::map<std::uint32_t, std::uint32_t> StartConditions;  // values by EventConditionType

    bool operator==(const MasterConfigEventMeta&) const = default;
};

/// An event as the server offers it to this player.
struct MasterConfigEvent {
    MasterConfigEventMeta Meta;
    PackageList Packages;
    std::vector<MasterConfigEventAward> Awards;
    std::vector<std::uint8_t> SpecificConfigData;  // read only by the event's kind
    std::vector<MasterConfigEventAvatar> Avatars;

    /// The id of an award in the awards' catalog, by the award's number in the event's balance. 0: the offer
    /// doesn't have this award.
    std::uint32_t AwardOf(std::uint32_t value) const;
    /// Whether both offers are the same. The order of their lists doesn't matter.
    bool IsSameAs(const MasterConfigEvent& other) const;
};

/// The server's whole answer to the question for events.
struct MasterConfig {
    bool Success = false;
    std::vector<MasterConfigEvent> Content;
    std::vector<std::string> Errors;

    /// Whether both answers are the same. The order of the events doesn't matter.
    bool IsSameAs(const MasterConfig& other) const;
};

}  // namespace events

template <>
inline constexpr auto core::StoredForm<events::MasterConfigEventMeta> = core::Record({.Class = 3},
    core::Stored(1, &events::MasterConfigEventMeta::EventType),
    core::Stored(2, &events::MasterConfigEventMeta::EventId),
    core::Stored(3, &events::MasterConfigEventMeta::UpdatedAtUnix),
    core::Stored(4, &events::MasterConfigEventMeta::AnalyticsId),
    core::Stored(5, &events::MasterConfigEventMeta::DurationSec),
    core::Stored(6, &events::MasterConfigEventMeta::StartConditions));
template <>
inline constexpr auto core::StoredForm<events::MasterConfigEventPackage> = core::Record({.Class = 4},
    core::Stored(1, &events::MasterConfigEventPackage::PackageType),
    core::Stored(2, &events::MasterConfigEventPackage::PackageId),
    core::Stored(3, &events::MasterConfigEventPackage::UpdatedAtUnix),
    core::Stored(4, &events::MasterConfigEventPackage::SizeBytes),
    core::Stored(5, &events::MasterConfigEventPackage::Url),
    core::Stored(6, &events::MasterConfigEventPackage::Crc));
template <>
inline constexpr auto core::StoredForm<events::MasterConfigEventAward> = core::Record({.Class = 5},
    core::Stored(1, &events::MasterConfigEventAward::AwardId),
    core::Stored(2, &events::MasterConfigEventAward::Value));
template <>
inline constexpr auto core::StoredForm<events::MasterConfigEventAvatar> = core::Record({.Class = 6},
    core::Stored(1, &events::MasterConfigEventAvatar::AvatarId),
    core::Stored(2, &events::MasterConfigEventAvatar::Value));
template <>
inline constexpr auto core::StoredForm<events::MasterConfigEvent> = core::Record({.Class = 2},
    core::Stored(1, &events::MasterConfigEvent::Meta),
    core::StoredArray(2, &events::MasterConfigEvent::Packages),
    core::StoredArray(3, &events::MasterConfigEvent::Awards),
    core::Stored(4, &events::MasterConfigEvent::SpecificConfigData),
    core::StoredArray(5, &events::MasterConfigEvent::Avatars));
template <>
inline constexpr auto core::StoredForm<events::MasterConfig> = core::Record({.Container = 1, .Class = 1},
    core::Stored(1, &events::MasterConfig::Success),
    core::StoredArray(2, &events::MasterConfig::Content),
    core::StoredArray(3, &events::MasterConfig::Errors));
