#pragma once

#include "engine/base/Event.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/config/MasterConfig.h"
#include "platform/network/Ask.h"

#include <functional>
#include <optional>
#include <string>

namespace platform {
class IQuellAppController;
}

namespace events {

/// What the game sends to the server to ask for events.
struct OffersQuestion {
    std::vector<std::uint32_t> Held;  // ids of the events that the game already has
    std::string Kinds;  // "map=1.4.1;postcard=1.4.3"; empty: no kind is enabled, so the server isn't asked
};

/// Asks the server for events, and stores the last valid answer for days without a network.
class MasterConfigService final : public engine::Tracked {
public:
    MasterConfigService(const EventsSettings& settings,
        platform::VNetwork& network,
        platform::IQuellAppController& app,
        std::function<OffersQuestion()> question);

    /// Deletes the server's stored answer, because it doesn't fit the stored events any more. To be called
    /// before `Start`.
    void Forget();
    /// Raises `Received` with the stored answer within this call. Then asks the server, now and in each new
    /// session.
    void Start();
    /// Asks the server for events again, because the values of the `OffersQuestion` have changed.
    void Ask();

    /// Stores `Current` again, because its file was deleted with the player's data.
    void Store() const;

    /// The server's last valid answer, or none.
    const MasterConfig* Current() const { return _current ? &*_current : nullptr; }
    /// Whether the server has given `Current` in this run of the game, not in an earlier one.
    bool IsFresh() const { return _isFresh; }
    /// Raised for each valid answer of the server, even if it is the same as before.
    engine::Event<const MasterConfig&> Received;

private:
    void Read();
    engine::Routine Send();
    /// Uses the server's answer if it is valid. Returns whether it is.
    bool Take(const platform::Answer<std::string>& reply);

    const EventsSettings& _settings;
    std::function<OffersQuestion()> _question;
    platform::Ask<std::string> _server;  // the server's answers are texts, to be stored unchanged
    std::optional<MasterConfig> _current;
    std::string _bytes;  // `_current` as the server has sent it
    bool _isStarted = false, _isFresh = false;
};

}  // namespace events
