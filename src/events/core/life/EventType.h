#pragma once

#include "engine/scene/Template.h"
#include "events/core/life/EventProgress.h"
#include "events/core/life/EventRecord.h"
#include "events/core/reports/EventsCoreAnalytics.h"
#include "events/core/ui/EventWords.h"
#include "gameplay/modes/GameMode.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace core {
class LocalStorage;
}

namespace events {

class LiveEvent;
struct StagesBalance;

/// The files of a kind.
class EventStore {
public:
    virtual ~EventStore() = default;
    virtual StoredEvents Read() = 0;
    /// Soon, and within the `core::Deed` of the caller. It writes only what has changed.
    virtual void Save(const StoredEvents& events) = 0;
    /// What one of its events means to the player.
    virtual std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) = 0;
};

/// A file that a package brings, and all that the game asks of it: the game refuses by these lines what it
/// can't use, and `./fletch content check` tells authors. The package's root entry has its path, under a name
/// that others know.
struct EventPart {
    EventPackageType Package;
    std::string_view Name;       // how it is asked for, and the file that authors write: "banner"
    std::string_view PathField;  // "BannerPhonePath"
    bool IsNeeded = true;
    services::PackageEntry Entry;  // what the game makes of it

    template <class T>
    static EventPart Of(
        EventPackageType package, std::string_view name, std::string_view pathField, bool isNeeded = true) {
        return {package,
            name,
            pathField,
            isNeeded,
            isNeeded ? services::PackageEntry::Needed<T>(name, name)
                     : services::PackageEntry::Optional<T>(name)};
    }
    /// It begins with that template of the game's, or has at least what that has.
    EventPart From(std::string_view model) const {
        EventPart part = *this;
        part.Entry.Model = model;
        return part;
    }
};

/// After what an event begins, once its start conditions are met.
enum class LaunchesWith { Nothing, Banner, AllPackages };

/// A kind of event: only what is special about it. LiveEvent does the rest.
struct EventTypeInfo {
    std::uint32_t Id;         // 108
    std::string_view Name;    // "map", also for reports
    std::string_view Target;  // of its deeplinks
    std::string_view Version;
    std::string_view OldestData;  // older stored events are left behind
    std::string_view Switch;      // remote; on at 1
    gameplay::GameMode Mode;      // of its own levels

    std::vector<EventPackageType> Packages;
    bool ArePackagesOneByOne = false;
    LaunchesWith Launch = LaunchesWith::Banner;
    bool EndsWhenNotOffered =
        false;  // and begins anew when it comes back; else it goes on until the next start
    bool TakesNewDuration = false;  // while it runs; else from the next start on
    bool IsReportedAsSeen = false;  // the log hears of its beginning and end when its banner comes and goes
    EventState TimeOver = EventState::time_out;  // what the log calls that
    /// For kinds that say in their own words what an offer lacks. None: the words of all.
    std::function<bool(const MasterConfigEvent& offer)> IsWhole = {};

    std::string_view BannerRoot;  // root entries of its packages
    std::string_view ResourcesRoot;
    std::string_view LocalizationRoot;  // the texts themselves
    std::string_view SwapRoot;          // beside them, if the event has other words for texts of its kind
    /// What the root entries call that which packages of all kinds have.
    struct CommonPaths {
        std::string_view Texts = "LocalizationsPath", Colors = "ThemesPath", Sounds = "SoundsPath";
    } Paths = {};
    std::span<const EventPart> Parts;
    /// A `StagesBalance` among its levels, for kinds whose levels stand in stages. The game and its authors'
    /// tools ask why one can't serve; empty: it can.
    std::string_view Balance = {};
    std::string (*FaultsOfBalance)(const StagesBalance& balance) = nullptr;

    std::string_view Windows;                   // of its screens: "events/map/windows"
    std::string_view ScreenId = "ge_screen";    // of the event's own one
    std::string_view TextPrefix;                // "um_map_simple_"
    std::string_view ColorPrefix;               // "um_ev_map_simple_"
    std::string_view WinColors = "winscreen_";  // after that prefix, those of the screen after a level
    /// What the kind's packages call the colors of its banner's button, while there is something to play and
    /// once all is won.
    std::span<const ColorName> BannerColors = {}, WonBannerColors = {};
    std::string_view ClickSound;  // of its packages, in place of the game's `button_click`
    std::string_view Music;       // behind its screen and its own levels
    /// From where its screen was opened, for the log.
    std::string_view BannerPlacement = "g_event_banner_active", CardPlacement = "g_event_winscreen";
    /// What the log hears with each card after a level, in the kind's own order.
    std::string_view CardReport = "position progress segment_id stage state type";
    std::string_view RecordSpace;  // before the names of its stored records, also for the log
    float LoadingSeconds = 0;      // its loading screen stays at least so long

    EventWords Words = {};
    KindReminders Reminders = {};
    std::function<std::unique_ptr<EventStore>(core::LocalStorage& storage)> OpenStore = {};
};

/// For reports of no event of the kind.
inline AnalyticsEventMeta MetaOf(const EventTypeInfo& kind) {
    return {.EventTypeName = std::string(kind.Name), .ModuleVersion = std::string(kind.Version)};
}

}  // namespace events
