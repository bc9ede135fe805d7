#pragma once

#include "engine/base/Event.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/config/MasterConfig.h"
#include "platform/network/Ask.h"

#include <functional>
#include <optional>

namespace platform {
class IQuellAppController;
}

namespace events {

/// What the server wants to hear of the enabled kinds.
struct OffersQuestion {
    std::vector<std::uint32_t> Held;  // ids of the events that the game has
    std::string Kinds;                // "map=1.4.1;postcard=1.4.3"; empty: none is enabled, and nobody asks
};

/// The offers of the live-operations server, and the last good copy for days without network.
class MasterConfigService final : public engine::Tracked {
public:
    MasterConfigService(const EventsSettings& settings,
        platform::VNetwork& network,
        platform::IQuellAppController& app,
        std::function<OffersQuestion()> question);

    /// For stored events that no longer fit the stored offers. Before `Start`.
    void Forget();
    /// Hands over the stored offers within this call, then asks, and again with each session.
    void Start();
    /// Once more: the question has changed.
    void Ask();

    /// None before the first that came.
    const MasterConfig* Current() const { return _current ? &*_current : nullptr; }
    /// Also when nothing has changed.
    engine::Event<const MasterConfig&> Received;

private:
    void Read();
    /// Whether there is something to tell.
    bool Take(const platform::Answer<std::string>& reply);

    const EventsSettings& _settings;
    std::function<OffersQuestion()> _question;
    platform::Ask<std::string> _server;  // the bytes themselves are kept
    std::optional<MasterConfig> _current;
    bool _isStarted = false;
};

}  // namespace events
