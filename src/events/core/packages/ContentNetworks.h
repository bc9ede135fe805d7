#pragma once

#include "events/core/config/EventsSettings.h"
#include "events/core/packages/EventPackages.h"
#include "events/core/packages/PackageRecords.h"
#include "platform/network/Ask.h"

namespace events {

/// The networks from which packages are downloaded. The server names them once in each run of the game.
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
    /// Raised when a request to the server has failed. The request may be repeated without another call.
    engine::Event<PackageCallbackReason> Failed;

private:
    void OnAnswer(const platform::AskResult<CdnResponse>& result);

    const EventsSettings& _settings;
    platform::Ask<CdnResponse> _server;
    CdnContent _known;
};

}  // namespace events
