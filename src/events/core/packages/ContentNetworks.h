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

    /// Empty until it is known.
    const std::vector<std::string>& List() const { return _known.Api; }
    /// Unless it is known or asked for.
    void Ask();
    /// Somebody waits: a pause between two attempts ends.
    void Hurry();

    engine::Event<> Came;
    /// An attempt was in vain. It may be tried again by itself.
    engine::Event<PackageCallbackReason> Failed;

private:
    void OnAnswer(const platform::AskResult<CdnResponse>& result);

    const EventsSettings& _settings;
    platform::Ask<CdnResponse> _server;
    CdnContent _known;
};

}  // namespace events
