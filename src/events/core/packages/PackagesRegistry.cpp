#include "events/core/packages/PackagesRegistry.h"

#include "core/runtime/Delays.h"
#include "events/core/packages/InstalledPackages.h"
#include "events/core/packages/PackagesOfEvent.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>
#include <vector>

namespace events {

struct PackagesRegistry::Parts {
    const EventsSettings& Settings;
    InstalledPackages Installed;
    PackagesDownloader Downloader;
    std::vector<engine::Ref<PackagesOfEvent>> Events;
    PackageList Left;  // no longer needed by one event, but perhaps by another one
    bool HasChanged = false;

    void Follow();
};

/// Starts and stops downloads and deletes files, as all events together need it.
void PackagesRegistry::Parts::Follow() {
    HasChanged = false;
    PackageList named;
    std::vector<PackagesDownloader::Wanted> wanted;
    for (const auto& event : Events) {
        if (!event) continue;
        std::ranges::copy(event->Named(), std::back_inserter(named));
        std::ranges::copy(event->Wanted(), std::back_inserter(wanted));
    }
    for (const MasterConfigEventPackage& package : std::exchange(Left, {})) {
        const auto isSame = [&](const MasterConfigEventPackage& other) {
            return other.PackageType == package.PackageType && other.PackageId == package.PackageId;
        };
        if (std::ranges::find(named, package) == named.end()) Installed.RemoveUpdate(package);
        if (std::ranges::none_of(named, isSame)) Installed.Remove(package);
    }
    Downloader.Fetch(wanted);
}

PackagesRegistry::PackagesRegistry(
    const EventsSettings& settings, platform::VNetwork& network, platform::IQuellAppController& app) {
    _parts.reset(new Parts{settings,
        {},
        {settings,
            network,
            [this](const MasterConfigEventPackage& package) {
                return _parts->Installed.ArrivingFileOf(package);
            },
            [this](const PackagesDownloader::Came& package) { return _parts->Installed.Install(package); }},
        {},
        {},
        false});
    app.SessionStateChanged.Add(*this, [this](platform::QuellSessionState state) {
        if (state != platform::QuellSessionState::started) return;
        _parts->Downloader.OnSession();
        for (const auto& event : std::vector(_parts->Events)) {
            if (event) event->OnSession();
        }
    });
}

PackagesRegistry::~PackagesRegistry() = default;

std::unique_ptr<EventPackages> PackagesRegistry::Open(const EventTypeInfo& kind,
    const AnalyticsEventMeta& event,
    EventPackagesData& stored,
    const PackageList& offered,
    std::function<void()> changed) {
    const PackagesOfEvent::Services services{.Settings = _parts->Settings,
        .Installed = _parts->Installed,
        .Downloader = _parts->Downloader,
        .Changed = [this](const PackageList& left) { Follow(left); }};
    auto packages =
        std::make_unique<PackagesOfEvent>(services, kind, event, stored, offered, std::move(changed));
    std::erase_if(_parts->Events, [](const auto& known) { return !known; });
    _parts->Events.emplace_back(*packages);
    return packages;
}

void PackagesRegistry::Remove(const EventPackagesData& stored) {
    Follow(stored.Current);
    Follow(stored.Update);
}

void PackagesRegistry::Follow(const PackageList& left) {
    std::ranges::copy(left, std::back_inserter(_parts->Left));
    if (std::exchange(_parts->HasChanged, true)) return;
    core::DelayFrames(*this, [this] { _parts->Follow(); });
}

}  // namespace events
