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
    /// Asks the server for the networks, unless they are known or a question is open.
    void Ask();
    /// Asks at once, because the player is waiting for a package or has come back. The pause of an open
    /// question ends.
    void Hurry();

    engine::Event<> Came;
    /// Raised when an attempt to ask the server for the networks has failed. More attempts may follow by
    /// themselves.
    engine::Event<PackageCallbackReason> Failed;

private:
    void OnAnswer(const platform::AskResult<CdnResponse>& result);

    const EventsSettings& _settings;
    platform::Ask<CdnResponse> _server;
    CdnContent _known;
};

}  // namespace events
