#include "events/core/ui/LockedPanel.h"

#include "engine/layout/Rect.h"

#include <algorithm>
#include <string>

namespace events {

void LockedPanel::Fields(LockedPanel& self, engine::Visitor& visit) {
    visit("picture", self._picture);
    visit("bar", self._bar);
    visit("count", self._count);
}

void LockedPanel::Show(const engine::Template* picture, int met, int needed) {
    if (picture) engine::RectOf(engine::Instantiate(*picture, _picture.Get())).Fill();
    _bar->SetValue(static_cast<float>(met) / static_cast<float>(std::max(needed, 1)));
    _count->SetKey("events_locked_progress", {std::to_string(met), std::to_string(needed)});
}

}  // namespace events
