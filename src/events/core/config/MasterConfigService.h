#pragma once

#include "engine/base/Event.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/config/MasterConfig.h"

#include <functional>
#include <memory>

namespace platform {
class IQuellAppController;
class VNetwork;
}  // namespace platform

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
    ~MasterConfigService() override;

    /// For stored events that no longer fit the stored offers. Before `Start`.
    void Forget();
    /// Hands over the stored offers within this call, then asks, and again with each session.
    void Start();
    /// Once more: the question has changed.
    void Ask();

    /// None before the first that came.
    const MasterConfig* Current() const;
    /// Also when nothing has changed.
    engine::Event<const MasterConfig&> Received;

private:
    struct Parts;

    std::unique_ptr<Parts> _parts;
    bool _isStarted = false;
};

}  // namespace events
