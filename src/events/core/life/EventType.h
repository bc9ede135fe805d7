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
struct EventNotificationIntent;
struct StagesBalance;

/// Reads and writes the files with the stored events of one kind.
class EventStore {
public:
    virtual ~EventStore() = default;
    virtual StoredEvents Read() = 0;
    /// Makes the record of an event that isn't in the list. If only the list was lost, a kind whose events
    /// have files of their own still knows how this one stands.
    virtual EventRecord ReadUnlisted(std::uint32_t event) { return {.EventId = event}; }
    /// Saves events a little later, within the caller's `core::Deed`. Writes only files that have changed.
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
    std::string_view PathField;  // the name of its path in the root entry: "BannerPhonePath"
    bool IsNeeded = true;
    services::PackageEntry Entry;  // what the game reads from the file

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

/// The packages that must be there before an event begins, once its start conditions are met.
enum class LaunchesWith { Nothing, Banner, AllPackages };

/// What is special about a kind of event. LiveEvent does the rest.
struct EventTypeInfo {
    std::uint32_t Id;         // the number of this kind for servers, such as 108
    std::string_view Name;    // the name of this kind, also in reports: "map"
    std::string_view Target;  // the kind's name in the deeplinks that open its events
    std::string_view Version;
    std::string_view OldestData;  // if stored events are older than this, stored offers are deleted
    std::string_view Switch;      // the remote setting that turns the kind on with 1
    gameplay::GameMode Mode;      // the game mode of these events' own levels

    std::vector<EventPackageType> Packages;
    bool ArePackagesOneByOne = false;
    /// Whether analytics get a package that can't be used as a failure, not as a `lo_validation_error`.
    bool AreBrokenPackagesFailures = false;
    LaunchesWith Launch = LaunchesWith::Banner;
    std::uint32_t TerminateAfter = 2 * 24 * 3600;  // seconds from an event's end until it is removed
    bool EndsWhenNotOffered = false;
    /// Whether the popup about the event's end stays open until the player closes it, even if the event is
    /// removed meanwhile.
    bool LastPopupStays = false;
    // Whether an offer's new duration counts at once for a running event, not only from the next start on.
    bool TakesNewDuration = false;
    /// Whether analytics get an event's start and end only when its banner appears and leaves.
    bool IsReportedAsSeen = false;
    EventState TimeOver = EventState::time_out;  // the state in reports when the event's time is over
    /// Checks an offer, for kinds that report its faults in their own way. None: the check of all kinds.
    std::function<bool(const MasterConfigEvent& offer)> IsWhole = {};

    std::string_view BannerRoot;  // the name of the root entry in the package with the banner
    std::string_view ResourcesRoot;
    std::string_view LocalizationRoot;  // the name of the root entry in the package with texts
    std::string_view SwapRoot;  // the name of the entry with the event's texts that replace the kind's
    /// The names under which root entries list the files with texts, colors and sounds.
    struct CommonPaths {
        std::string_view Texts = "LocalizationsPath", Colors = "ThemesPath", Sounds = "SoundsPath";
    } Paths = {};
    std::span<const EventPart> Parts;
    /// The name of the `StagesBalance` in the package with levels, for kinds whose levels are in stages.
    /// `FaultsOfBalance` says why a balance can't be used; empty: it can. The game and the tools for authors
    /// call it.
    std::string_view Balance = {};
    std::string (*FaultsOfBalance)(const StagesBalance& balance) = nullptr;

    std::string_view Windows;                   // the folder of this kind's screens: "events/map/windows"
    std::string_view ScreenId = "ge_screen";    // the event's own screen
    std::string_view TextPrefix;                // begins the keys of this kind's texts: "um_map_simple_"
    std::string_view ColorPrefix;               // begins the keys of this kind's colors: "um_ev_map_simple_"
    std::string_view WinColors = "winscreen_";  // after ColorPrefix: the colors of the screen after a level
    /// The setting in the package with pictures that turns on the event's colors for the action sheet.
    std::string_view OwnActionSheet = "UseCustomActionSheet";
    /// The names of the colors of the banner's button in packages: while there are levels to play, and when
    /// all is won.
    std::span<const ColorName> BannerColors = {}, WonBannerColors = {};
    std::string_view ClickSound;  // the sound of the event's buttons, which replaces `button_click`
    std::string_view Music;       // played on the event's screen and in its levels
    /// Where the event's screen was opened from, for analytics.
    std::string_view BannerPlacement = "g_event_banner_active", CardPlacement = "g_event_winscreen";
    /// What analytics get with each card after a level, in the kind's own order.
    std::string_view CardReport = "position progress segment_id stage state type";
    std::string_view RecordSpace;  // begins the names of the kind's records in reports
    float LoadingSeconds = 0;      // the loading screen stays at least this long

    EventWords Words = {};
    KindReminders Reminders = {};
    /// Opens what a tapped reminder is about, and returns whether something opened. Only the reminders of
    /// kinds with this function name their event.
    std::function<bool(const EventNotificationIntent& reminder)> OpenFromReminder = {};
    std::function<std::unique_ptr<EventStore>(core::LocalStorage& storage)> OpenStore = {};
};

/// The values for reports that are about a kind, but about none of its events.
inline AnalyticsEventMeta MetaOf(const EventTypeInfo& kind) {
    return {.EventTypeName = std::string(kind.Name), .ModuleVersion = std::string(kind.Version)};
}

}  // namespace events
