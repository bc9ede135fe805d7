#include "events/core/ui/LockedPanel.h"

#include "engine/layout/Rect.h"

#include <algorithm>
#include <string>

namespace events {

void LockedPanel::Fields(engine::Visitor& visit) {
    VISIT(_picture, _bar, _count);
}

void LockedPanel::Show(const engine::Template* picture, const Lock& lock) {
    if (picture) engine::RectOf(engine::Instantiate(*picture, _picture.Get())).Fill();
    _bar->SetValue(static_cast<float>(lock.Done) / static_cast<float>(std::max(lock.Needed, 1)));
    _count->SetKey("events_locked_progress"_text, {std::to_string(lock.Done), std::to_string(lock.Needed)});
}

}  // namespace events
