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

/// Reads and writes the files of a kind.
class EventStore {
public:
    virtual ~EventStore() = default;
    virtual StoredEvents Read() = 0;
    /// Writes only what has changed, soon, and within the caller's `core::Deed`.
    virtual void Save(const StoredEvents& events) = 0;
    /// Makes the progress of one event of this kind.
    virtual std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) = 0;
};

/// A file in a package, and what the game needs in it. The game refuses a file that lacks something, and
/// `./fletch content check` reports it to authors. The package's root entry has the file's path, under a name
/// that servers know.
struct EventPart {
    EventPackageType Package;
    std::string_view Name;       // "banner": its name in the code and of the file that authors write
    std::string_view PathField;  // "BannerPhonePath"
    bool IsNeeded = true;
    services::PackageEntry Entry;  // what the game reads from it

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
    /// The file must begin with this template of the game, or have at least the same parts.
    EventPart From(std::string_view model) const {
        EventPart part = *this;
        part.Entry.Model = model;
        return part;
    }
};

/// What must be there before an event begins, once its start conditions are met.
enum class LaunchesWith { Nothing, Banner, AllPackages };

/// What is special about a kind of event. LiveEvent does the rest.
struct EventTypeInfo {
    std::uint32_t Id;         // 108
    std::string_view Name;    // "map", also for reports
    std::string_view Target;  // in the deeplinks that open its events
    std::string_view Version;
    std::string_view OldestData;  // older stored events are ignored
    std::string_view Switch;      // the remote setting that turns the kind on with 1
    gameplay::GameMode Mode;      // of its own levels

    std::vector<EventPackageType> Packages;
    bool ArePackagesOneByOne = false;
    LaunchesWith Launch = LaunchesWith::Banner;
    /// True: an event that isn't offered any more ends at once, and a new offer begins it again. False: it
    /// goes on until the next start.
    bool EndsWhenNotOffered = false;
    // A new duration counts for a running event; else only from the next start on.
    bool TakesNewDuration = false;
    bool IsReportedAsSeen = false;               // reports begin and end when the banner appears and leaves
    EventState TimeOver = EventState::time_out;  // its name in reports
    /// Checks an offer, for kinds that report its faults in their own way. None: the check of all kinds.
    std::function<bool(const MasterConfigEvent& offer)> IsWhole = {};

    std::string_view BannerRoot;  // root entries of the event's packages
    std::string_view ResourcesRoot;
    std::string_view LocalizationRoot;  // texts
    std::string_view SwapRoot;          // replaces some of these texts, if the event has its own words
    /// The names of common files in the root entries.
    struct CommonPaths {
        std::string_view Texts = "LocalizationsPath", Colors = "ThemesPath", Sounds = "SoundsPath";
    } Paths = {};
    std::span<const EventPart> Parts;
    /// The name of the `StagesBalance` in the packages with levels, for kinds whose levels are in stages.
    std::string_view Balance = {};

    std::string_view Windows;                   // the folder of its screens: "events/map/windows"
    std::string_view ScreenId = "ge_screen";    // the event's own screen
    std::string_view TextPrefix;                // "um_map_simple_"
    std::string_view ColorPrefix;               // "um_ev_map_simple_"
    std::string_view WinColors = "winscreen_";  // after ColorPrefix: the colors of the screen after a level
    /// The names of the colors of the banner's button in packages: while there are levels to play, and when
    /// all is won.
    std::span<const ColorName> BannerColors = {}, WonBannerColors = {};
    std::string_view ClickSound;  // from the packages, instead of the game's `button_click`
    std::string_view Music;       // played on the event's screen and in its levels
    /// Where the event's screen was opened from, for analytics.
    std::string_view BannerPlacement = "g_event_banner_active", CardPlacement = "g_event_winscreen";
    /// What analytics get with each card after a level, in the kind's own order.
    std::string_view CardReport = "position progress segment_id stage state type";
    std::string_view RecordSpace;  // begins the names of its stored records, also in reports
    float LoadingSeconds = 0;      // the loading screen stays at least this long

    EventWords Words = {};
    KindReminders Reminders = {};
    std::function<std::unique_ptr<EventStore>(core::LocalStorage& storage)> OpenStore = {};
};

/// For reports that belong to the kind, but to none of its events.
inline AnalyticsEventMeta MetaOf(const EventTypeInfo& kind) {
    return {.EventTypeName = std::string(kind.Name), .ModuleVersion = std::string(kind.Version)};
}

}  // namespace events
