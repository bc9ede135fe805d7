#include "engine/base/Services.h"
#include "engine/data/Types.h"
#include "engine/draw/Screen.h"
#include "engine/text/SoftKeyboard.h"
#include "engine/text/TextInput.h"

namespace engine {

void StartText() {
    StartFonts();
    Types().Add<Label, TextInput, AboveKeyboard>();
    Types().AllowInPackages<Label>();

    const auto& keyboard = Service<SoftKeyboard>();
    Screen().Overlay = [&keyboard, above = Screen().Overlay](Batch& batch, Vec2 pixels) {
        keyboard.Draw(batch, pixels);
        if (above) above(batch, pixels);
    };
}

}  // namespace engine
