#pragma once

#include "events/core/packages/EventPackages.h"

#include <cstdint>
#include <list>
#include <string>
#include <vector>

namespace events {

enum class GeneralState : std::uint8_t { Idle = 0, Active = 1, Finished = 2 };
engine::AsWritten Names(GeneralState);
enum class FinishReason : std::uint8_t { None = 0, Timeout = 1, Complete = 2 };
engine::AsWritten Names(FinishReason);

/// What has happened to an event, and what the player has been shown, so that nothing is shown twice. The
/// numbers are stored.
enum class EventFlag : std::uint64_t {
    ConditionsPassed = 0x1,
    RemovedFromConfig = 0x2,
    SegmentSelected = 0x4,
    Terminated = 0x8,
    LastChangeUsed = 0x10,            // only other builds of the game use this flag
    AppearedFromSync = 0x20,          // only other builds of the game set this flag
    ConditionsPassedFromSync = 0x40,  // only other builds of the game set this flag
    BannerShown = 0x400,
    BannerShownWithReadyResources = 0x800,
    BannerShownAfterFinish = 0x1000,
    BannerDisappearShown = 0x2000,
    ScreenShown = 0x100000,
    FinishPopupShown = 0x200000,
    AvatarPromotionShown = 0x400000,
    PromoPopupShown = 0x800000,
    ProgressCardShown = 0x1000000,
};

/// How far an event is on its way from live to finished, see EventList.
enum class EventPlace {
    Cached,  // the event is offered or running, or the player must still be told its end
    // The player knows how the event ended, or it isn't offered any more. The next start finishes it.
    Leaving,
    Finished,  // the event is gone, and is remembered so that it doesn't begin again
};

/// What is remembered of one event, whatever its kind. Each kind stores it in its own files. Times are
/// seconds on the player's own clock (`core::ToLocalSeconds`).
struct EventRecord {
    std::uint32_t EventId = 0;
    std::uint32_t StartDate = 0;  // when the event began; 0: it hasn't begun
    std::uint32_t Duration = 0;   // how long the event lasts, in seconds
    core::StoredEnum<events::GeneralState> GeneralState = events::GeneralState::Idle;
    std::uint64_t Flags = 0;
    core::StoredEnum<events::FinishReason> FinishReason = events::FinishReason::None;
    std::uint32_t MarkedFinishedDate = 0;  // since when the event isn't offered any more; 0: it is offered
    std::string AnalyticsId;
    std::uint8_t Segment = 0;
    EventPackagesData PackagesData;
    std::vector<MasterConfigEventAvatar> Avatars;
    EventPlace Place = EventPlace::Cached;

    std::int64_t FinishDate() const { return std::int64_t{StartDate} + Duration; }
    bool HasFlag(EventFlag flag) const { return (Flags & static_cast<std::uint64_t>(flag)) != 0; }
    void SetFlag(EventFlag flag, bool isSet = true) {
        const auto bit = static_cast<std::uint64_t>(flag);
        Flags = isSet ? Flags | bit : Flags & ~bit;
    }
};

/// All stored events of one kind.
struct StoredEvents {
    std::string Version;  // the version of the kind that stored the events; empty: nothing was stored
    bool IsTutorialShown = false;
    std::list<EventRecord> Events;  // a list, because live events point to their records
};

}  // namespace events
