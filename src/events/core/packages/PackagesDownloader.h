#pragma once

#include "events/core/packages/ContentNetworks.h"
#include "events/core/reports/EventsCoreAnalytics.h"
#include "platform/network/Download.h"

#include <functional>
#include <memory>
#include <vector>

namespace events {

/// Fetches packages from the content networks, the first that has a sound file. What fails stays wanted: it
/// is tried again after a pause, with each session, and when somebody waits for it.
class PackagesDownloader final : public engine::Tracked {
public:
    struct Wanted {
        MasterConfigEventPackage Package;
        AnalyticsEventMeta Event;
        bool IsUpdate = false;  // nobody needs it before the next start
    };
    struct Came : Wanted {
        std::string Url;
        std::uint32_t Seconds = 0;
    };

    /// `fileOf`: where a package arrives. `install` takes what is whole and sound; false: it could not.
    PackagesDownloader(const EventsSettings& settings,
        platform::VNetwork& network,
        std::function<engine::Path(const MasterConfigEventPackage&)> fileOf,
        std::function<bool(const Came&)> install);
    ~PackagesDownloader() override;

    /// From now on it fetches these and nothing else, what several events want only once.
    void Fetch(const std::vector<Wanted>& all);
    /// Begins anew now, unless the first attempt is still under way.
    void Hurry(const MasterConfigEventPackage& package);
    void OnSession();

    /// Each time that all networks have failed, and once it is there.
    engine::Event<const MasterConfigEventPackage&, PackageCallbackReason> Answered;

    /// Bytes on the disk that can still be filled.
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
