#include "engine/base/Log.h"
#include "platform/standins/NativeScreen.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

/// The support desk. An answer to a ticket counts as one unread message.
class SupportDesk final : public StandIn {
public:
    SupportDesk() {
        Method("Initialize", [] {});
        Method("CheckTickets",
            [this] { Tell("VTicketsCountUpdated", std::to_string(Answers()["unread"].Whole())); });
        Method("ShowUserTickets", [this](std::string) { Open("options_messages"_text); });
        Method("ShowHelpCenter", [this](std::string) { Open("options_help"_text); });
        Method("StartNewRequest", [this](std::string) { Open("native_support_new"_text); });
        Method("SendTicketWithoutUI", [](std::string, std::string description) {
            // Letters are private, so they aren't logged.
            engine::Log().Info(
                "ticket for the support desk: " + std::to_string(description.size()) + " letters");
        });
    }

private:
    void Open(const engine::TextKey& titleKey) {
        if (_screen) return;
        _screen = NativeScreen::Open(titleKey, {{"native_close"_text, [this] { _screen->Close(); }}});
        _screen->SetText("native_support"_text);
    }
    engine::Ref<NativeScreen> _screen;
};

std::unique_ptr<engine::Plugin> MakeSupportDesk() {
    return std::make_unique<SupportDesk>();
}

}  // namespace platform::standins
