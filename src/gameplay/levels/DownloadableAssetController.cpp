#include "gameplay/levels/DownloadableAssetController.h"

#include "core/data/ApplicationUtils.h"
#include "engine/assets/ShippedFiles.h"
#include "engine/base/Format.h"
#include "engine/data/Paths.h"
#include "engine/run/Derived.h"
#include "engine/run/Tasks.h"
#include "gameplay/ErrorAnalytics.h"

#include <utility>

namespace gameplay {

using platform::HandledExceptionReason;

namespace {

void Report(HandledExceptionReason reason, const std::string& object, const std::string& message) {
    ErrorAnalytics::SendHandledException("DownloadableAssetController", reason, object, message);
}

/// Checks a data file. The result of an earlier start is used if neither this file nor the one that it is
/// used with has changed since.
PackValidityData Look(const engine::Path& file,
    std::span<const engine::Path> partner,
    DownloadableAssetController::ValidityCheck check) {
    std::string name = "valid";
    const auto add = [&name](const engine::Path& path) {
        const auto size = engine::Files().Size(path);
        const auto changed = engine::Files().Modified(path);
        name +=
            engine::Format(" {0} {1} {2}", path.string(), size ? *size : 0, changed ? changed->Ticks() : 0);
    };
    add(file);
    for (const engine::Path& other : partner) add(other);
    if (const auto kept = engine::Derived().Find(name)) {
        if (const auto version = core::Version::Parse(*kept)) return {true, *version};
    }
    const auto bytes = ReadLevelFile(file);
    const PackValidityData found = bytes ? check(*bytes, partner) : PackValidityData();
    if (found.IsValid) {
        const core::Version& version = found.Version;
        engine::Derived().Keep(
            name, engine::Format("{0}.{1}.{2}", version.Major(), version.Minor(), version.Build()));
    }
    return found;
}

}  // namespace

DownloadableAssetController::Places DownloadableAssetController::PlacesOf(const std::string& name) {
    const engine::Path usual = core::ApplicationUtils::GameResources() / name;
    // Older games kept the downloaded file directly in the app's folder.
    const engine::Path old = engine::Paths().Persistent / name;
    const bool isOld = !engine::Files().Exists(usual) && engine::Files().Exists(old);
    return {engine::ShippedFile(name).value_or(engine::Paths().Shipped), isOld ? old : usual};
}

DownloadableAssetController::DownloadableAssetController(std::string name,
    DownloadableAssetController& partner,
    std::string resourceId,
    IRemoteFiles* remote,
    ValidityCheck check)
    : _name(std::move(name)), _resourceId(std::move(resourceId)), _remote(remote), _checkAssetValidity(check),
      _places(PlacesOf(_name)), _partner(partner) {}

template <class T>
void DownloadableAssetController::OnWorker(std::function<T()> work, std::function<void(T)> next) {
    engine::Tasks().Queue(_places[1].string()).Run(std::move(work)).Then(*this, std::move(next));
}

DownloadableAssetController::Choice DownloadableAssetController::Choose(
    const Places& places, const Places& partner, ValidityCheck check) {
    const PackValidityData shipped = Look(places[0], partner, check);
    const PackValidityData downloaded = Look(places[1], partner, check);
    // A downloaded file stays in use beside a shipped one of the same version, because it may be another
    // level order, for players in a test group.
    if (downloaded.IsValid && (!shipped.IsValid || downloaded.Version >= shipped.Version)) {
        return {places[1], downloaded.Version, shipped.IsValid};
    }
    // The game was updated, and its shipped file is newer than the downloaded one. The downloaded one is
    // deleted.
    if (downloaded.IsValid) (void)engine::Files().Remove(places[1]);
    return {places[0], shipped.IsValid ? shipped.Version : core::Version{0, 0, 0}, shipped.IsValid};
}

void DownloadableAssetController::ConfigureAsset() {
    if (std::exchange(_isConfiguring, true)) return;
    OnWorker<Choice>(
        [places = _places, partner = _partner._places, check = _checkAssetValidity] {
            return Choose(places, partner, check);
        },
        [this](const Choice& choice) {
            if (!choice.IsShippedValid) {
                Report(HandledExceptionReason::invalid_value,
                    _resourceId,
                    "Streaming asset " + _name + " is invalid!");
            }
            const bool isNew = choice.File != _used || choice.Version != _version;
            _used = choice.File;
            _version = choice.Version;
            if (isNew) AssetUpdated.Raise(_used);
            _isConfiguring = false;
            CheckAssetForUpdates();
        });
}

void DownloadableAssetController::CheckAssetForUpdates() {
    if (!_remote || _resourceId.empty() || std::exchange(_isDownloading, true)) return;
    _offered.clear();
    _remote->GetResourcePath(_resourceId,
        engine::Guard(*this,
            [this](const engine::Path& copy) {
                _isDownloading = false;
                _offered = copy;
                LookAtOffered();
                _partner.LookAtOffered();  // a new copy of the other level file may have waited for this one
            }),
        engine::Guard(*this, [this] { _isDownloading = false; }));
}

void DownloadableAssetController::LookAtOffered() {
    if (_offered.empty()) return;
    const std::array partners{_partner._places[0], _partner._places[1], _partner._offered};
    OnWorker<Offer>(
        [copy = _offered, local = _places[1], partners, had = _version, check = _checkAssetValidity] {
            if (!engine::Files().Exists(copy)) return Offer{.IsMissing = true};
            const auto bytes = ReadLevelFile(copy);
            const PackValidityData found = bytes ? check(*bytes, partners) : PackValidityData();
            Offer offer{
                .IsWhole = found.IsWhole, .Version = found.Version, .Fault = bytes ? "" : bytes.Fault()};
            if (!found.IsValid || found.Version <= had) return offer;
            const auto written = engine::Files().WriteSpare(local, *bytes);
            offer.IsTaken = written.Ok();
            if (!written) offer.Fault = written.Fault();
            return offer;
        },
        [this](const Offer& offer) {
            // An earlier look has found this copy damaged, and deleted it.
            if (!offer.IsWhole && _offered.empty()) return;
            if (offer.IsMissing) {
                Report(HandledExceptionReason::no_file,
                    _name,
                    "File " + _name + " reported as downloaded but not exist");
            }
            if (!offer.Fault.empty()) Report(HandledExceptionReason::download_error, _name, offer.Fault);
            if (!offer.IsWhole) {
                _offered.clear();
                _remote->InvalidateResource(_resourceId);
            }
            if (!offer.IsTaken || offer.Version <= _version) return;
            _used = _places[1];
            _version = offer.Version;
            AssetUpdated.Raise(_used);
            AssetDownloadedAndCopied.Raise(_resourceId);
        });
}

}  // namespace gameplay
