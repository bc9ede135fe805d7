#include "engine/base/Services.h"
#include "platform/standins/StandIn.h"
#include "platform/standins/StandIns.h"

namespace platform {

namespace {

class MessageHandler final : public StandIn {
public:
    MessageHandler() {
        Method("SetJbridgeMessageHandler", [](std::string, engine::MessageHandler handler) {
            engine::Service<PluginMessages>().To = std::move(handler);
        });
    }
};

}  // namespace

std::unique_ptr<engine::Plugin> MakeMessageHandler() {
    return std::make_unique<MessageHandler>();
}

}  // namespace platform
