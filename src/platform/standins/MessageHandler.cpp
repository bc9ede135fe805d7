#include "engine/base/Services.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

class MessageHandler final : public StandIn {
public:
    MessageHandler() {
        Method("SetJbridgeMessageHandler", [](std::string, engine::MessageHandler handler) {
            engine::Service<AmongPlugins>().Game = std::move(handler);
        });
    }
};

std::unique_ptr<engine::Plugin> MakeMessageHandler() {
    return std::make_unique<MessageHandler>();
}

}  // namespace platform::standins
