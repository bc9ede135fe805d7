#include "engine/data/Types.h"
#include "engine/text/TextInput.h"

namespace engine {

void StartText() {
    StartFonts();
    Types().Add<Label>("Label");
    Types().Add<TextInput>("TextInput");
    Types().Add<AboveKeyboard>("AboveKeyboard");
}

}  // namespace engine
