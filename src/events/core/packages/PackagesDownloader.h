#pragma once

#include "events/core/packages/ContentNetworks.h"
#include "events/core/reports/EventsCoreAnalytics.h"
#include "platform/network/Download.h"

#include <functional>
#include <memory>
#include <vector>

namespace events {

/// Downloads packages from the first content network that has a valid file. If all networks fail, it tries
/// again after a pause, in each new session, and when the player is waiting.
class PackagesDownloader final : public engine::Tracked {
public:
    struct Wanted {
        MasterConfigEventPackage Package;
        AnalyticsEventMeta Event;
        bool IsUpdate = false;  // the package isn't needed before the next start
    };
    struct Came : Wanted {
        std::string Url;
        std::uint32_t Seconds = 0;
    };

    /// `fileOf` says where to write a package. `install` gets each checked file, and returns false if it
    /// can't install it.
    PackagesDownloader(const EventsSettings& settings,
        platform::VNetwork& network,
        std::function<engine::Path(const MasterConfigEventPackage&)> fileOf,
        std::function<bool(const Came&)> install);
    ~PackagesDownloader() override;

    /// Downloads these packages, and stops all other downloads. A package that several events need is
    /// downloaded once.
    void Fetch(const std::vector<Wanted>& all);
    /// Tries again at once to download this package, unless the first attempt is still running.
    void Hurry(const MasterConfigEventPackage& package);
    void OnSession();

    /// Raised when a package is installed, and each time that the game can't get it for now.
    engine::Event<const MasterConfigEventPackage&, PackageCallbackReason> Answered;

    /// The number of bytes that packages may take.
    static std::int64_t FreeSpace();

private:
    struct Request;
    using RequestPtr = std::shared_ptr<Request>;

    RequestPtr Find(const MasterConfigEventPackage& package) const;
    bool IsWanted(const RequestPtr& request) const;
    void Start(const RequestPtr& request);
    void StartAll();
    void OnNetworkFailed(const RequestPtr& request, const platform::DownloadFailure& failure);
    void OnCame(const RequestPtr& request, const platform::DownloadedFile& file);

    const EventsSettings& _settings;
    platform::VNetwork& _network;
    std::function<engine::Path(const MasterConfigEventPackage&)> _fileOf;
    std::function<bool(const Came&)> _install;
    ContentNetworks _networks;
    std::vector<RequestPtr> _requests;
};

}  // namespace events
