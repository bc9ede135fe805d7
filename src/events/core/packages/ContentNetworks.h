#pragma once

#include "events/core/config/EventsSettings.h"
#include "events/core/packages/EventPackages.h"
#include "events/core/packages/PackageRecords.h"
#include "platform/network/Ask.h"

namespace events {

/// Where the packages lie. The server tells it once for each run of the game.
class ContentNetworks final : public engine::Tracked {
public:
    ContentNetworks(const EventsSettings& settings, platform::VNetwork& network);

    /// The networks that the server has named. Empty until it has answered.
    const std::vector<std::string>& List() const { return _known.Api; }
    /// Asks the server, unless the networks are known or it was asked already.
    void Ask();
    /// The player is waiting: asks again at once, without a pause.
    void Hurry();

    engine::Event<> Came;
    /// A request to the server failed. It may be repeated without another call.
    engine::Event<PackageCallbackReason> Failed;

private:
    void OnAnswer(const platform::AskResult<CdnResponse>& result);

    const EventsSettings& _settings;
    platform::Ask<CdnResponse> _server;
    CdnContent _known;
};

}  // namespace events
