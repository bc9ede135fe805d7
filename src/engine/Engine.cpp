#include "engine/Engine.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/data/Settings.h"
#include "engine/debug/Dump.h"
#include "engine/debug/HotKeys.h"
#include "engine/device/Desktop.h"
#include "engine/device/Window.h"
#include "engine/draw/Draw.h"
#include "engine/input/Input.h"
#include "engine/layout/LayoutPass.h"
#include "engine/net/Http.h"
#include "engine/plugins/Bridge.h"
#include "engine/run/App.h"
#include "engine/run/Frame.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Mixer.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace engine {

namespace {
// After a hitch the game goes on where it was instead of leaping.
constexpr double LongestFrame = 0.1;
}  // namespace

// In the order of the folders: parts of one frame step run in the order in which they start here.
void StartEngine() {
    Hooks();
    Scenes();
    StartAssets();
    StartLayout();
    StartDraw();
    StartInput();
    StartText();
    StartTweens();
    StartNet();
    StartPlugins();
    StartSound();
    StartDebug();
    StartHotKeys();

    App& app = App::Current();
    const auto tell = [](Hook hook, auto&& call) {
        for (Component* component : Hooks().Listeners(hook)) {
            if (component->Effective()) Guarded("device event", [&] { call(*component); });
        }
    };
    Device().Focus.Add(app, [tell](bool isFocused) {
        tell(Hook::Focus, [isFocused](Component& component) { component.OnFocus(isFocused); });
    });
    Device().Pause.Add(app, [tell](bool isPaused) {
        tell(Hook::Pause, [isPaused](Component& component) { component.OnPause(isPaused); });
        if (isPaused) Settings().Save();
    });
    app.AtEnd([] {
        Scenes().Clear();
        Hooks().Free();  // what the nodes use is still there
        Settings().Save();
    });
}

void RunUntilQuit(DesktopDevice& device) {
    if (CurrentWindow()) Mixer().OpenSpeakers();  // what nobody sees is silent, too
    double last = Clock().Real();
    while (!device.HasQuit()) {
        const double now = Clock().Real();
        if (device.InBackground()) {
            if (Window* window = CurrentWindow()) window->Pump();
        } else {
            Frames().Run(std::min(now - last, LongestFrame), true);
        }
        last = now;
        const double rest = 1.0 / device.FrameRate - (Clock().Real() - now);
        if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
    }
}

}  // namespace engine
