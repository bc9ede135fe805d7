#include "ui/hub/MeWindowElements.h"

namespace ui {

void MeWindowElementSettingsBase::Fields(engine::Visitor& visit) {
    EntrySettings::Fields(visit);
    VISIT(LocalizationKeyContentTitle, ShowContentHeaderSeparator, CustomContentPadding);
}

}  // namespace ui
