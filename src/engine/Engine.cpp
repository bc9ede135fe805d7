#include "engine/Engine.h"

#include "engine/assets/Assets.h"
#include "engine/data/Settings.h"
#include "engine/debug/Dump.h"
#include "engine/device/Device.h"
#include "engine/draw/Draw.h"
#include "engine/input/Input.h"
#include "engine/layout/LayoutPass.h"
#include "engine/net/Http.h"
#include "engine/plugins/Bridge.h"
#include "engine/run/App.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Mixer.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"

namespace engine {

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
        Settings().Save();
    });
}

}  // namespace engine
