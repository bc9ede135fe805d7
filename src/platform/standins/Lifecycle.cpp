#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/run/Routine.h"
#include "platform/standins/StandIn.h"

#include <utility>

namespace platform::standins {

/// Counts sessions. If the player comes back within half a minute, the last session goes on.
class Lifecycle final : public StandIn {
public:
    Lifecycle() {
        Method("LifecycleInit", [this] {
            Start();
            engine::Device().Pause.Add(*this, &Lifecycle::OnPause);
            engine::Run(*this, [this] { return NoticeSleep(); });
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
        const double now = engine::Clock().Real(), left = std::exchange(_seenAt, now);
        if (isPaused) {
            TellSession("may_stop");
        } else if (now - left < longestBreak) {
            TellSession("merged");
        } else {
            TellSession("stopped");
            Start();
        }
    }
    /// A phone pauses the game before it sleeps. A laptop says nothing, but its clock has moved on.
    engine::Routine NoticeSleep() {
        constexpr double pause = 60, sleep = 300;  // seconds
        for (;; co_await engine::RealSeconds(pause)) {
            if (engine::Device().InBackground()) continue;
            if (engine::Clock().Real() - _seenAt > sleep) OnPause(false);
            _seenAt = engine::Clock().Real();
        }
    }

    double _seenAt = engine::Clock().Real();  // when the player was last known to be here
};

std::unique_ptr<engine::Plugin> MakeLifecycle() {
    return std::make_unique<Lifecycle>();
}

}  // namespace platform::standins
