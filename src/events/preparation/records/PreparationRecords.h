#pragma once

#include "core/serializer/StoredForm.h"
#include "events/core/packages/EventPackages.h"
#include "events/preparation/balance/Balance.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace events::preparation {

enum class PreparationEventState : std::uint8_t {
    New = 0,
    Wait = 1,
    Active = 2,
    Completed = 3,  // won, but the time isn't over
    Finished = 4,
    FullyFinished = 5,
    DisappearedFromConfig = 6,
};
engine::AsWritten Names(PreparationEventState);

/// Bits in an event's record. Unknown bits are kept.
enum class PreparationEventFlag : std::uint64_t {
    IsNewOnCard = 0x1,  // there is progress that no card after a level has shown
    IsWinShownOnCard = 0x2,
    IsWin = 0x8,
    IsBannerHidden = 0x10,
    IsWidgetShown = 0x400,
    IsSegmentSet = 0x800,
    IsAvatarPromotionPopupShown = 0x1000,
    IsPromoPopupShown = 0x4000,
};

struct CachedEventPersistantData {
    std::uint32_t EventId = 0;
    core::StoredEnum<PreparationEventState> State = PreparationEventState::New;
};

/// The content of the file "common_data": all preparation events.
struct EventsPersistantData {
    bool IsTutorialPopUpShown = false;
    std::vector<CachedEventPersistantData> CachedEvents;  // in the order in which they were first seen
    bool IsPlayButtonPressed = false;
    std::string Version;
    std::uint64_t AdditionalFlags = 0;  // stored, but not used here
};

/// The player's progress with one of an event's balances. Each balance has its own.
struct EventVariantPersistantData {
    std::string CurrentLevelId;
    std::int32_t EventProgress = 0;              // won levels, or points; one less when the event is won
    std::int32_t LastAwardedEventProgress = -1;  // `To` of the last step that the field has shown
    float CurrentLevelProgress = 0;
    std::int32_t LastAwardedOnWidgetEventProgress = -1;  // the progress that the last card has shown
    core::StoredEnum<preparation::LevelsMode> LevelsMode = preparation::LevelsMode::Default;
    bool IsLevelsModeSet = false;
};

/// The content of the file "events/ID". The fields of the base class are for the plain balance.
struct EventPersistantData : EventVariantPersistantData {
    /// The value of `EventProgress` if an older game stored only the level's id.
    static constexpr std::int32_t NotConverted = -1;
    EventPersistantData() { EventProgress = NotConverted; }

    core::StoredEnum<PreparationEventState> State = PreparationEventState::New;
    std::uint32_t StartTime = 0, FinishTime = 0;
    bool IsBannerShown = false;
    std::string LastAwardedLevelId;  // older games stored this id instead of `LastAwardedEventProgress`
    std::uint32_t ContentSegment = 0;
    std::uint32_t OnboardingValue = 0;
    bool NeedSkipFinishPopup = false;
    bool IsEventScreenShown = false;
    std::uint64_t AdditionalFlags = 0;
    std::vector<std::uint32_t> VipModeItemsIndices;  // stored, but not used here
    std::uint32_t VariantIndex = 0, BalanceIndex = 0;
    std::map<std::uint32_t, EventVariantPersistantData> Variants;  // by the index of the balance

    bool Has(PreparationEventFlag flag) const {
        return (AdditionalFlags & static_cast<std::uint64_t>(flag)) != 0;
    }
    void Set(PreparationEventFlag flag, bool isSet = true) {
        const auto bit = static_cast<std::uint64_t>(flag);
        AdditionalFlags = isSet ? AdditionalFlags | bit : AdditionalFlags & ~bit;
    }
    EventVariantPersistantData& Of(std::uint32_t balance) { return balance == 0 ? *this : Variants[balance]; }
};

/// The content of the file "events/event_configs/ID": the last offer of the event.
struct EventConfigData {
    MasterConfigEvent Config;
};

/// The content of the file "events/event_packages/ID".
struct EventPackagesPersistantData {
    static constexpr std::uint64_t IsBalanceSet = 0x4, NeedCustomActionSheet = 0x10,
                                   IsLevelsModeMigrated = 0x40;

    EventBalance Balance;  // stored by older games
    PackageList PackagesCurrent, PackagesUpdate;
    std::uint64_t Flags = 0;
};

}  // namespace events::preparation

template <>
inline constexpr auto core::StoredForm<events::preparation::CachedEventPersistantData> = core::Record(
    {.Class = 4},
    core::Stored(1, &events::preparation::CachedEventPersistantData::EventId),
    core::Stored(2, &events::preparation::CachedEventPersistantData::State));
template <>
inline constexpr auto core::StoredForm<events::preparation::EventsPersistantData> = core::Record(
    {.Container = 2, .Class = 2},
    core::Stored(1, &events::preparation::EventsPersistantData::IsTutorialPopUpShown),
    core::Stored(2, &events::preparation::EventsPersistantData::CachedEvents),
    core::Stored(3, &events::preparation::EventsPersistantData::IsPlayButtonPressed),
    core::Stored(4, &events::preparation::EventsPersistantData::Version),
    core::Stored(5, &events::preparation::EventsPersistantData::AdditionalFlags));
template <>
inline constexpr auto core::StoredForm<events::preparation::EventVariantPersistantData> = core::Record(
    {.Class = 5},
    core::Stored(1, &events::preparation::EventVariantPersistantData::CurrentLevelId),
    core::Stored(3, &events::preparation::EventVariantPersistantData::EventProgress),
    core::Stored(4, &events::preparation::EventVariantPersistantData::LastAwardedEventProgress),
    core::Stored(5, &events::preparation::EventVariantPersistantData::CurrentLevelProgress),
    core::Stored(6, &events::preparation::EventVariantPersistantData::LastAwardedOnWidgetEventProgress),
    core::Stored(7, &events::preparation::EventVariantPersistantData::LevelsMode),
    core::Stored(8, &events::preparation::EventVariantPersistantData::IsLevelsModeSet));
template <>
inline constexpr auto core::StoredForm<events::preparation::EventPersistantData> = core::Record(
    {.Container = 3, .Class = 3},
    core::Stored(1, &events::preparation::EventPersistantData::State),
    core::Stored(2, &events::preparation::EventPersistantData::StartTime),
    core::Stored(3, &events::preparation::EventPersistantData::FinishTime),
    core::Stored(4, &events::preparation::EventPersistantData::IsBannerShown),
    core::Stored(5, &events::preparation::EventPersistantData::CurrentLevelProgress),
    core::Stored(6, &events::preparation::EventPersistantData::CurrentLevelId),
    core::Stored(7, &events::preparation::EventPersistantData::LastAwardedLevelId),
    core::Stored(8, &events::preparation::EventPersistantData::ContentSegment),
    core::Stored(9, &events::preparation::EventPersistantData::OnboardingValue),
    core::Stored(10, &events::preparation::EventPersistantData::NeedSkipFinishPopup),
    core::Stored(11, &events::preparation::EventPersistantData::IsEventScreenShown),
    core::Stored(12, &events::preparation::EventPersistantData::EventProgress),
    core::Stored(13, &events::preparation::EventPersistantData::LastAwardedEventProgress),
    core::Stored(14, &events::preparation::EventPersistantData::AdditionalFlags),
    core::Stored(15, &events::preparation::EventPersistantData::VipModeItemsIndices),
    core::Stored(16, &events::preparation::EventPersistantData::VariantIndex),
    core::Stored(17, &events::preparation::EventPersistantData::BalanceIndex),
    core::Stored(18, &events::preparation::EventPersistantData::Variants),
    core::Stored(19, &events::preparation::EventPersistantData::LastAwardedOnWidgetEventProgress),
    core::Stored(20, &events::preparation::EventPersistantData::LevelsMode),
    core::Stored(21, &events::preparation::EventPersistantData::IsLevelsModeSet));
template <>
inline constexpr auto core::StoredForm<events::preparation::EventConfigData> = core::Record(
    {.Container = 1, .Class = 1}, core::Stored(1, &events::preparation::EventConfigData::Config));
template <>
inline constexpr auto core::StoredForm<events::preparation::EventPackagesPersistantData> = core::Record(
    {.Container = 5, .Class = 5},
    core::Stored(2, &events::preparation::EventPackagesPersistantData::Balance),
    core::StoredArray(3, &events::preparation::EventPackagesPersistantData::PackagesCurrent),
    core::Stored(4, &events::preparation::EventPackagesPersistantData::PackagesUpdate),
    core::Stored(5, &events::preparation::EventPackagesPersistantData::Flags));
