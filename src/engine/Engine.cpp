#include "engine/Engine.h"

#include "engine/DrawAhead.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/data/Paths.h"
#include "engine/data/Settings.h"
#include "engine/debug/Dump.h"
#include "engine/debug/HotKeys.h"
#include "engine/debug/Script.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/draw/Draw.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/layout/LayoutPass.h"
#include "engine/net/Http.h"
#include "engine/plugins/Bridge.h"
#include "engine/plugins/Notifications.h"
#include "engine/run/App.h"
#include "engine/run/Frame.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Mixer.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"

#include <GLES3/gl3.h>
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

namespace {
// The most seconds that the game's time moves on in one frame. After a longer pause, animations go on from
// where they were and don't jump.
constexpr double LongestFrame = 0.1;
}  // namespace

// The order of these calls matters: in each step of a frame, the engine's parts run in the order in which
// they start here.
void StartEngine() {
    Paths().MakeDataFolder();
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
    StartScripts();
    StartHotKeys();

    App& app = App::Current();
    const auto tell = [](Hook hook, auto&& call) {
        for (Component* component : Hooks().Listeners(hook)) {
            if (!component->GetLife()->Lasts() || !component->Effective()) continue;
            Guarded("device event", [&] { call(*component); });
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
        Hooks().Free();  // frees destroyed nodes while the singletons that they use still exist
        Settings().Save();
    });
}

namespace {

/// What waits until a new scene first has nothing to do, so that the player doesn't notice.
class FirstRest final : public Tracked {
public:
    FirstRest() {
        Scenes().Loaded.Add(*this, [this](const std::string&) {
            _isAhead = true;
            ++_scenes;
        });
    }
    void Use() {
        if (!std::exchange(_isAhead, false)) return;
        // Frees memory that was needed only to make the scene.
        Gl();
        glReleaseShaderCompiler();
        malloc_trim(0);
        // The first scene is the splash. Behind it the game still starts, and the player waits for that.
        if (_scenes > 1 && !_playing) DrawAhead(_playing = std::make_shared<int>());
    }

private:
    bool _isAhead = true;
    int _scenes = 0;
    std::shared_ptr<int> _playing;  // none until the pictures are drawn ahead
};

/// Sleeps until the game needs a frame. `moment` is the point in real time that the game's clock has reached.
/// The returned one lies one frame before now, so that the next frame isn't longer than others.
double SleepUntilNeeded(Window& window, double moment, double frame) {
    for (bool isWoken = false; !isWoken;) {
        const double rest = Frames().RestsFor(), left = rest - (Clock().Real() - moment);
        if (left <= 0) break;
        isWoken = window.Sleep(left);
        const double now = std::max(moment, Clock().Real() - frame);
        // The game's clock doesn't count the time for which the device itself slept.
        Clock().PassOver(std::min(now - moment, rest));
        moment = now;
    }
    return moment;
}

/// Of those that came due while the machine slept, only the latest is still news.
void ShowNotification() {
    const std::vector<Notification> due = Notifications().TakeDue();
    if (due.empty()) return;
    // The shell doesn't wait for the desktop's answer, or the end of the game would have to.
    RunProcess({"sh",
        "-c",
        "notify-send --app-name=Fletchwork -- \"$@\" >/dev/null 2>&1 &",
        "sh",
        due.back().Title,
        due.back().Text});
}

}  // namespace

void RunUntilQuit(DesktopDevice& device) {
    Window& window = *CurrentWindow();
    Frames().SetWaker(&Window::Wake);
    FirstRest firstRest;
    double last = Clock().Real();
    while (!device.HasQuit()) {
        const double now = Clock().Real(), frame = 1.0 / device.FrameRate;
        if (device.InBackground()) {
            window.Pump();
            ShowNotification();
            if (device.InBackground() && !device.HasQuit()) window.Sleep(Notifications().SecondsToNext());
            last = Clock().Real();
            continue;
        }
        Frames().Run(std::min(now - last, LongestFrame), true);
        last = now;
        // This frame may have sent the game to the background, or ended it. Then the engine doesn't wait for
        // the next frame here.
        if (device.InBackground()) continue;
        if (Frames().RestsFor() > frame) {
            firstRest.Use();
            last = SleepUntilNeeded(window, last, frame);
            Screen().Unsettle();
        } else if (const double left = frame - (Clock().Real() - now); left > 0) {
            std::this_thread::sleep_for(std::chrono::duration<double>(left));
        }
    }
    Frames().SetWaker({});
}

}  // namespace engine
