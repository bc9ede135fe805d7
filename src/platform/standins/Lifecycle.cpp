#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

/// Counts sessions. If the player comes back within half a minute, the last session goes on.
class Lifecycle final : public StandIn {
public:
    Lifecycle() {
        Method("LifecycleInit", [this] {
            Start();
            engine::Device().Pause.Add(*this, &Lifecycle::OnPause);
        });
        Method("GetCurrentSessionId", [this] { return Session(); });
        Method("GetCurrentSessionNs", [this] { return Session(); });
    }

private:
    int Session() { return static_cast<int>(Memory()["session"].Whole()); }
    void Forget() override {  // the present session is the new player's first one
        Memory().Set("session", 1);
        Remember();
    }
    void Start() {
        Memory().Set("session", Session() + 1);
        Remember();
        TellSession("started");
    }
    void TellSession(const char* state) {
        Json data;
        data.Set("state", state);
        data.Set("id", Session());
        Tell("VLSessionStateChanged", data);
    }
    void OnPause(bool isPaused) {
        constexpr double longestBreak = 30;
        if (isPaused) {
            _leftAt = engine::Clock().Real();
            TellSession("may_stop");
        } else if (engine::Clock().Real() - _leftAt < longestBreak) {
            TellSession("merged");
        } else {
            TellSession("stopped");
            Start();
        }
    }

    double _leftAt = 0;
};

std::unique_ptr<engine::Plugin> MakeLifecycle() {
    return std::make_unique<Lifecycle>();
}

}  // namespace platform::standins
