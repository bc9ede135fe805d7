#include "engine/debug/HotKeys.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/debug/Dump.h"
#include "engine/debug/Screenshot.h"
#include "engine/device/Device.h"
#include "engine/device/RawInput.h"
#include "engine/net/Reachability.h"
#include "engine/run/App.h"
#include "engine/run/Posted.h"
#include "engine/scene/Scenes.h"

#include <SDL_keycode.h>

namespace engine {

namespace {

struct HotKey {
    int Code;
    void (*Press)(DesktopDevice& device);
};

constexpr HotKey Keys[] = {
    {SDLK_F2, [](DesktopDevice& device) { device.Turn(); }},
    {SDLK_F3, [](DesktopDevice& device) { device.SetBackground(!device.InBackground()); }},
    {SDLK_F4,
        [](DesktopDevice&) {
            SetReachability(IsOffline() ? Reach::Local : Reach::None);
            Log().Info(IsOffline() ? "offline" : "online again");
        }},
    {SDLK_F5,
        [](DesktopDevice&) {
            // Other scenes are empty until the game opens a window in them.
            if (!Scenes().Current().starts_with("gallery/")) return;
            Assets().DropChanged();
            Scenes().Load(Scenes().Current());
        }},
    {SDLK_F6, [](DesktopDevice& device) { device.ShowKeyboard(device.KeyboardArea().Height == 0); }},
    {SDLK_F9, [](DesktopDevice&) { Log().Info(Dump()); }},
    {SDLK_F12,
        [](DesktopDevice&) {
            // The screenshot is made between two frames, so that it shows a complete picture.
            Post([] {
                const Path file = Format("fletchwork-{0}.png", Clock().Frame);
                const auto saved = SaveScreenshot(file);
                Log().Info(saved ? "saved " + file.string() : saved.Fault());
            });
        }},
};

}  // namespace

void StartHotKeys() {
    RawEvents().Key.Add(App::Current(), [](const RawKey& pressed) {
        for (const HotKey& key : Keys) {
            if (pressed.IsDown && !pressed.IsRepeat && key.Code == pressed.Code) key.Press(Device());
        }
    });
}

}  // namespace engine
