#include "engine/draw/CanvasGroup.h"

namespace engine {

void CanvasGroup::Fields(Visitor& visit) {
    VISIT(Alpha, Interactable, BlocksTouches);
}

}  // namespace engine
