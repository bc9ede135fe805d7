#include "gameplay/levels/DownloadableAssetController.h"

#include "core/data/ApplicationUtils.h"
#include "engine/data/Paths.h"
#include "engine/run/Posted.h"
#include "engine/run/Tasks.h"
#include "gameplay/ErrorAnalytics.h"

#include <utility>

namespace gameplay {

using platform::HandledExceptionReason;

namespace {

constexpr const char* source = "DownloadableAssetController";

/// Older versions of the game kept the file right in the app's folder.
engine::Path GetLocalAssetsPath(const std::string& name) {
    const engine::Path usual = core::ApplicationUtils::GameResources() / name;
    const engine::Path old = engine::Paths().Persistent / name;
    return !engine::Files().Exists(usual) && engine::Files().Exists(old) ? old : usual;
}

}  // namespace

DownloadableAssetController::DownloadableAssetController(
    std::string name, std::string resourceId, IRemoteFiles* remote, ValidityCheck check)
    : _name(std::move(name)), _resourceId(std::move(resourceId)), _remote(remote), _checkAssetValidity(check),
      _localAssetPath(GetLocalAssetsPath(_name)) {}

template <class T>
void DownloadableAssetController::OnWorker(std::function<T()> work, std::function<void(T)> next) {
    engine::Tasks().Queue(_localAssetPath.string()).Run(std::move(work)).Then(*this, std::move(next));
}

DownloadableAssetController::Offer DownloadableAssetController::TakeIfBetter(
    const engine::Path& offered, const engine::Path& local, ValidityCheck check) {
    const auto offer = engine::Files().Read(offered);
    if (!offer) return {.Fault = offer.Fault()};
    const PackValidityData found = check(*offer);
    const PackValidityData had = check(engine::Files().Read(local).ValueOr(""));
    if (!found.IsValid || (had.IsValid && found.Version <= had.Version)) return {.IsValid = found.IsValid};
    const auto written = engine::Files().Write(local, *offer);
    return {.IsValid = true, .IsTaken = written.Ok(), .Fault = written ? "" : written.Fault()};
}

void DownloadableAssetController::ConfigureAsset() {
    if (!std::exchange(_isConfiguring, true)) LookAtLocal();
}

void DownloadableAssetController::LookAtLocal() {
    OnWorker<bool>(
        [local = _localAssetPath, check = _checkAssetValidity] {
            return check(engine::Files().Read(local).ValueOr("")).IsValid;
        },
        [this](bool isValid) {
            if (isValid) Report(false);
            LookAtShipped();
        });
}

void DownloadableAssetController::LookAtShipped() {
    OnWorker<Offer>(
        [shipped = engine::Paths().Shipped / _name, local = _localAssetPath, check = _checkAssetValidity] {
            return TakeIfBetter(shipped, local, check);
        },
        [this](const Offer& offer) {
            if (!offer.IsValid) {
                ErrorAnalytics::SendHandledException(source,
                    HandledExceptionReason::invalid_value,
                    _resourceId,
                    "Streaming asset " + _name + " is invalid!");
            } else if (!offer.Fault.empty()) {
                ErrorAnalytics::SendHandledException(
                    source, HandledExceptionReason::download_error, _name, offer.Fault);
            }
            if (offer.IsTaken) Report(true);
            Report(false);
            _isConfiguring = false;
            CheckAssetForUpdates();
        });
}

void DownloadableAssetController::CheckAssetForUpdates() {
    if (!_remote || _resourceId.empty() || std::exchange(_isDownloading, true)) return;
    _remote->GetResourcePath(_resourceId,
        engine::Guard(*this,
            [this](const engine::Path& copy) {
                _isDownloading = false;
                LookAtDownloaded(copy);
            }),
        engine::Guard(*this, [this] {
            _isDownloading = false;
            Report(false);
        }));
}

void DownloadableAssetController::LookAtDownloaded(const engine::Path& copy) {
    OnWorker<Offer>(
        [copy, local = _localAssetPath, check = _checkAssetValidity] {
            return TakeIfBetter(copy, local, check);
        },
        [this](const Offer& offer) {
            if (!offer.Fault.empty()) {
                ErrorAnalytics::SendHandledException(
                    source, HandledExceptionReason::download_error, _name, offer.Fault);
            }
            if (!offer.IsValid) _remote->InvalidateResource(_resourceId);
            Report(offer.IsTaken);
            if (offer.IsTaken) AssetDownloadedAndCopied.Raise(_resourceId);
        });
}

}  // namespace gameplay
