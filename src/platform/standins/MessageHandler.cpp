#include "engine/base/Singletons.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

class MessageHandler final : public StandIn {
public:
    MessageHandler() {
        Method("SetJbridgeMessageHandler", [](std::string, engine::MessageHandler handler) {
            engine::Singleton<AmongPlugins>().Game = std::move(handler);
        });
    }
};

std::unique_ptr<engine::Plugin> MakeMessageHandler() {
    return std::make_unique<MessageHandler>();
}

}  // namespace platform::standins
