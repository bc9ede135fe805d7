#include "engine/draw/CanvasGroup.h"

namespace engine {

void CanvasGroup::Fields(CanvasGroup& self, Visitor& visit) {
    visit("alpha", self.Alpha);
    visit("interactable", self.Interactable);
    visit("blocksTouches", self.BlocksTouches);
}

}  // namespace engine
