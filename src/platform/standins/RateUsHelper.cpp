#include "engine/device/Device.h"
#include "platform/standins/NativeScreen.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

/// The device's dialog for a rating, and its store. The game never learns what the player chose in the
/// dialog.
class RateUsHelper final : public StandIn {
public:
    RateUsHelper() {
        Method("ShowRateUsDialog", [this] {
            if (!Answers()["shows"].Bool(true) || _screen) return;
            const auto close = [this] { _screen->Close(); };
            _screen = NativeScreen::Open(
                "native_rate"_text, {{"rate_us_yes"_text, close}, {"native_close"_text, close}});
        });
        Method("OpenAppInPlayStore", [this](std::string packageId) {
            if (!Answers()["hasStore"].Bool(true)) throw engine::BridgeError("the device has no store");
            engine::Device().OpenUrl("https://example.com/store?id=" + packageId);
        });
    }

private:
    engine::Ref<NativeScreen> _screen;
};

std::unique_ptr<engine::Plugin> MakeRateUsHelper() {
    return std::make_unique<RateUsHelper>();
}

}  // namespace platform::standins
