#include "events/core/packages/ContentNetworks.h"

#include "engine/data/ValueText.h"
#include "events/core/reports/EventsCoreAnalytics.h"

namespace events {

using platform::VNetworkRequestFailedReason;

ContentNetworks::ContentNetworks(const EventsSettings& settings, platform::VNetwork& network)
    : _settings(settings), _server(*this, network) {}

void ContentNetworks::Ask() {
    if (!List().empty() || _server.IsBusy()) return;
    _server.Get({.Url = _settings.NetworksUrl,
                    .TimeOutSeconds = static_cast<float>(_settings.TimeoutConfig),
                    .OnFailedAttempt =
                        [this](const platform::VNetworkRequestFailedResult& failure) {
                            Failed.Raise(failure.Reason == VNetworkRequestFailedReason::NoInternet
                                             ? PackageCallbackReason::NoInternet
                                             : PackageCallbackReason::Error);
                        }},
        [this](const platform::AskResult<CdnResponse>& result) { OnAnswer(result); });
}

void ContentNetworks::Hurry() {
    if (_server.IsBusy()) {
        _server.TryAgain();
    } else {
        Ask();
    }
}

void ContentNetworks::OnAnswer(const platform::AskResult<CdnResponse>& result) {
    if (!result && result.Fault().Reason != VNetworkRequestFailedReason::DataProcessingError) {
        const auto& fault = result.Fault();
        return CoreMeta.Send("lo_download_error", {"cdn", fault.Reason, fault.Message, fault.Url});
    }
    if (!result) {
        Failures.Report(_settings.NetworksUrl, "parse_error", "cdn", result.Fault().Message);
    } else if (const CdnResponse answer = result->New.value_or(CdnResponse{}); !answer.Success) {
        const std::string errors = engine::Join(answer.Errors, ", ");
        CoreMeta.Send("lo_download_error",
            {"cdn",
                "Backend",
                errors.empty() ? "unknown server errors (empty)" : errors,
                _settings.NetworksUrl});
    } else if (answer.Content.Api.empty()) {
        Failures.Report(_settings.NetworksUrl, "no_data", "cdn", "Content.Api is empty");
    } else {
        _known = answer.Content;
        return Came.Raise();
    }
    Failed.Raise(PackageCallbackReason::Error);
}

}  // namespace events
