#include "events/core/packages/PackagesRegistry.h"

#include "engine/run/Routine.h"
#include "events/core/packages/InstalledPackages.h"
#include "events/core/packages/PackagesOfEvent.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>
#include <vector>

namespace events {

struct PackagesRegistry::Parts {
    InstalledPackages Installed;
    PackagesDownloader Downloader;
    std::vector<engine::Ref<PackagesOfEvent>> Events;
    PackageList Leaving;

    /// What an event leaves may serve another, which may not even have been opened yet.
    void RemoveUnused() {
        for (const MasterConfigEventPackage& package : std::exchange(Leaving, {})) {
            const bool isNamed = std::ranges::any_of(
                Events, [&](const auto& event) { return event && event->Names(package); });
            if (isNamed) continue;
            Installed.RemoveUpdate(package);
            Installed.Remove(package);
        }
    }
};

PackagesRegistry::PackagesRegistry(
    const EventsSettings& settings, platform::VNetwork& network, platform::IQuellAppController& app) {
    _parts.reset(new Parts{{},
        {settings,
            network,
            [this](const MasterConfigEventPackage& package) {
                return _parts->Installed.ArrivingFileOf(package);
            },
            [this](const PackagesDownloader::Came& package) { return _parts->Installed.Install(package); }},
        {},
        {}});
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
    const PackagesOfEvent::Services services{
        _parts->Installed, _parts->Downloader, [this](const PackageList& packages) { Leave(packages); }};
    auto packages =
        std::make_unique<PackagesOfEvent>(services, kind, event, stored, offered, std::move(changed));
    std::erase_if(_parts->Events, [](const auto& known) { return !known; });
    _parts->Events.emplace_back(*packages);
    return packages;
}

void PackagesRegistry::Remove(const EventPackagesData& stored) {
    Leave(stored.Current);
    Leave(stored.Update);
}

void PackagesRegistry::Leave(const PackageList& packages) {
    const bool isFirst = _parts->Leaving.empty() && !packages.empty();
    _parts->Leaving.insert(_parts->Leaving.end(), packages.begin(), packages.end());
    if (!isFirst) return;
    engine::Run(*this, [this]() -> engine::Routine {
        co_await engine::NextFrame();
        _parts->RemoveUnused();
    });
}

}  // namespace events
