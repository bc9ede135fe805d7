#include "ui/hub/MeWindowElements.h"

namespace ui {

void MeWindowElementSettingsBase::Fields(MeWindowElementSettingsBase& self, engine::Visitor& visit) {
    visit("controlTemplate", self.ControlTemplate);
    visit("sprite", self.Sprite);
    visit("spriteBackColor", self.SpriteBackColor);
    visit("localizationKeyTitle", self.LocalizationKeyTitle);
    visit("localizationKeySubtitle", self.LocalizationKeySubtitle);
    visit("groupId", self.GroupId);
    visit("groupOrder", self.GroupOrder);
    visit("localizationKeyContentTitle", self.LocalizationKeyContentTitle);
}

}  // namespace ui
