#include "engine/data/Types.h"
#include "engine/text/Label.h"

namespace engine {

void StartText() {
    StartFonts();
    Types().Add<Label>("Label");
}

}  // namespace engine
