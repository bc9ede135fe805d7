#include "events/core/ui/LockedPanel.h"

#include "engine/layout/Rect.h"

#include <algorithm>
#include <string>

namespace events {

void LockedPanel::Fields(engine::Visitor& visit) {
    VISIT(_picture, _row, _bar, _count);
}

void LockedPanel::Show(const engine::Template* picture, const Lock& lock) {
    if (picture) engine::RectOf(engine::Instantiate(*picture, _picture.Get())).Fill();
    _row->SetActive(!lock.LevelsToGo);
    _bar->SetValue(static_cast<float>(lock.Met) / static_cast<float>(std::max(lock.Needed, 1)));
    _count->SetKey("events_locked_progress"_text, {std::to_string(lock.Met), std::to_string(lock.Needed)});
}

}  // namespace events
