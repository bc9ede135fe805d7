#include "events/core/packages/PackagesDownloader.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Format.h"
#include "platform/native/IQuellUtils.h"

#include <algorithm>
#include <limits>

namespace events {

struct PackagesDownloader::Request : Came {
    std::unique_ptr<platform::Download> Running;
    // All networks have failed once. What still runs may be dead, so a tap or a new session replaces it.
    bool IsAnswered = false;

    std::string Name() const {
        return engine::Format(
            "package_{0}_{1}", static_cast<std::uint32_t>(Package.PackageType), Package.PackageId);
    }
};

PackagesDownloader::PackagesDownloader(const EventsSettings& settings,
    platform::VNetwork& network,
    std::function<engine::Path(const MasterConfigEventPackage&)> fileOf,
    std::function<bool(const Came&)> install)
    : _settings(settings), _network(network), _fileOf(std::move(fileOf)), _install(std::move(install)),
      _networks(settings, network) {
    _networks.Came.Add(*this, &PackagesDownloader::StartAll);
    _networks.Failed.Add(*this, [this](PackageCallbackReason reason) {
        for (const RequestPtr& request : std::vector(_requests)) {
            if (!request->Running) Answered.Raise(request->Package, reason);
        }
    });
    _networks.Ask();
}

PackagesDownloader::~PackagesDownloader() {
    // A request and its download point to each other, so neither would be deleted by itself.
    for (const RequestPtr& request : _requests) request->Running.reset();
}

std::int64_t PackagesDownloader::FreeSpace() {
    if (!engine::Files().HasReserve()) return 0;  // the last room is for saves
    const auto* device = core::ProjectContext::GetInstance<platform::IQuellUtils>();
    return device ? device->GetAvailableDiskMemoryBytes() : std::numeric_limits<std::int64_t>::max();
}

void PackagesDownloader::Fetch(const std::vector<Wanted>& all) {
    std::erase_if(_requests, [&](const RequestPtr& request) {
        const bool isWanted = std::ranges::find(all, request->Package, &Wanted::Package) != all.end();
        if (!isWanted) request->Running.reset();
        request->IsUpdate = true;  // set to false below if an event needs the package now
        return !isWanted;
    });
    const auto known = static_cast<std::ptrdiff_t>(_requests.size());
    for (const Wanted& wanted : all) {
        RequestPtr request = Find(wanted.Package);
        if (!request)
            request = _requests.emplace_back(std::make_shared<Request>(Request{Came{wanted, {}, 0}}));
        request->IsUpdate = request->IsUpdate && wanted.IsUpdate;
    }
    for (const RequestPtr& request : std::vector(_requests.begin() + known, _requests.end())) {
        if (IsWanted(request)) Start(request);
    }
}

void PackagesDownloader::Hurry(const MasterConfigEventPackage& package) {
    const RequestPtr request = Find(package);
    if (!request || (request->Running && !request->IsAnswered)) return;
    if (_networks.List().empty()) return _networks.Hurry();
    Start(request);
}

void PackagesDownloader::OnSession() {
    _networks.Hurry();
    StartAll();
}

void PackagesDownloader::StartAll() {
    for (const RequestPtr& request : std::vector(_requests)) {
        const bool isIdle = !request->Running || request->IsAnswered;
        if (isIdle && IsWanted(request)) Start(request);
    }
}

PackagesDownloader::RequestPtr PackagesDownloader::Find(const MasterConfigEventPackage& package) const {
    const auto found =
        std::ranges::find(_requests, package, [](const RequestPtr& request) { return request->Package; });
    return found == _requests.end() ? nullptr : *found;
}

/// A callback may have dropped the request meanwhile.
bool PackagesDownloader::IsWanted(const RequestPtr& request) const {
    return std::ranges::find(_requests, request) != _requests.end();
}

void PackagesDownloader::Start(const RequestPtr& request) {
    request->Running.reset();
    request->IsAnswered = false;
    if (_networks.List().empty()) return _networks.Ask();  // the download starts when the networks are known

    const MasterConfigEventPackage& package = request->Package;
    const auto fail = [&](PackageCallbackReason reason, const std::string& why) {
        request->Event.Send("lo_download_error", {request->Name(), reason, why, package.Url});
        Answered.Raise(package, reason);
    };
    if (const std::int64_t free = FreeSpace(); free < package.SizeBytes) {
        return fail(PackageCallbackReason::NoSpace,
            engine::Format("Available space: '{0}'. Required: '{1}'", free, package.SizeBytes));
    }
    platform::WantedFile wanted{.File = _fileOf(package),
        .Size = package.SizeBytes,
        .Crc = package.Crc,
        .TimeOutSeconds = static_cast<float>(_settings.TimeoutPackage)};
    for (const std::string& network : _networks.List()) {
        if (auto address = platform::AddressAt(network, package.Url))
            wanted.Urls.push_back(std::move(*address));
    }
    if (wanted.Urls.empty()) {
        return fail(PackageCallbackReason::Error, "the address leads out of the content networks");
    }
    request->Running = std::make_unique<platform::Download>(
        _network, std::move(wanted), [this, request](const auto& result) {
            const auto ended = std::move(request->Running);  // the download must exist until this call ends
            if (result) OnCame(request, *result);
        });
    request->Running->NetworkFailed.Add(*this,
        [this, request](const platform::DownloadFailure& failure) { OnNetworkFailed(request, failure); });
}

void PackagesDownloader::OnNetworkFailed(
    const RequestPtr& request, const platform::DownloadFailure& failure) {
    using enum platform::VNetworkRequestFailedReason;
    // A full disk is reported as a file that can't be written.
    const bool isFull = failure.Reason == DataProcessingError && !failure.IsBadFile &&
                        FreeSpace() < request->Package.SizeBytes;
    const std::string_view reason = isFull              ? "NoSpace"
                                    : failure.IsBadFile ? "Bad File"
                                                        : engine::NameOf(failure.Reason);
    request->Event.Send("lo_download_error", {request->Name(), reason, failure.Message, failure.Url});
    if (!failure.EndsRound && !isFull) return;
    request->IsAnswered = true;
    Answered.Raise(request->Package,
        failure.Reason == NoInternet ? PackageCallbackReason::NoInternet
        : isFull                     ? PackageCallbackReason::NoSpace
        : failure.IsBadFile          ? PackageCallbackReason::BadFile
                                     : PackageCallbackReason::Error);
}

void PackagesDownloader::OnCame(const RequestPtr& request, const platform::DownloadedFile& file) {
    request->Url = file.Url;
    request->Seconds = static_cast<std::uint32_t>(file.Seconds);
    const bool isThere = _install(*request);
    if (isThere) std::erase(_requests, request);
    Answered.Raise(request->Package, isThere ? PackageCallbackReason::Success : PackageCallbackReason::Error);
}

}  // namespace events
