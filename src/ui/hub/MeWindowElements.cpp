#include "ui/hub/MeWindowElements.h"

namespace ui {

void MeWindowElementSettingsBase::Fields(MeWindowElementSettingsBase& self, engine::Visitor& visit) {
    EntrySettings::Fields(self, visit);
    visit("localizationKeyContentTitle", self.LocalizationKeyContentTitle);
    visit("showContentHeaderSeparator", self.ShowContentHeaderSeparator);
    visit("customContentPadding", self.CustomContentPadding);
}

}  // namespace ui
