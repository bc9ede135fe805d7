#include "platform/standins/NativeScreen.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

class RateDialog final : public StandIn {
public:
    RateDialog() {
        Method("RateInit", [] {});
        Method("RateDialogShow", [this](std::string options) {
            if (!Answers()["shows"].Bool(true)) return false;
            const double delay = Json::Parse(options).ValueOr({})["show_delay_ms"].Number() / 1000;
            Later(delay, [this] { Show(); });
            return true;
        });
    }

private:
    void Show() {
        if (_screen) return;
        const auto end = [this](const char* state) {
            return [this, state] {
                _screen->Close();
                TellState("VRDialogStateChanged", state);
                TellState("VRDialogStateChanged", "closed");
            };
        };
        _screen = NativeScreen::Open("rate_us_title"_text,
            {{"rate_us_yes"_text, end("rated")}, {"native_close"_text, end("canceled")}});
        TellState("VRDialogStateChanged", "shown");
    }

    engine::Ref<NativeScreen> _screen;
};

std::unique_ptr<engine::Plugin> MakeRateDialog() {
    return std::make_unique<RateDialog>();
}

}  // namespace platform::standins
