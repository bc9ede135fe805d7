#include "ui/hub/MeWindowControl.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/scene/Node.h"
#include "ui/hub/MeWindowElements.h"

namespace ui {

void MeWindowControl::Fields(MeWindowControl& self, engine::Visitor& visit) {
    visit("button", self._button);
    visit("icon", self._icon);
    visit("iconBack", self._iconBack);
    visit("title", self._title);
    visit("subtitle", self._subtitle);
    visit("chevron", self._chevron);
    visit("line", self._line);
}

void MeWindowControl::Fill(const MeWindowElementSettingsBase& settings) {
    _icon->SetSprite(settings.Sprite);
    _iconBack->SetColor(settings.SpriteBackColor);
    SetText(_title, settings.LocalizationKeyTitle);
    SetText(_subtitle, settings.LocalizationKeySubtitle);
    _chevron->SetActive(!core::ScreenUtils::IsTablet());  // there the pane opens beside it
}

void MeWindowControl::SetText(const engine::Ref<core::LocalizedSdfTextField>& field, const std::string& key) {
    if (!field) return;
    field->GetNode().SetActive(!key.empty());
    if (!key.empty()) field->SetKey(key);
}

void MeWindowControl::Show(bool isShown, bool hasLine) {
    GetNode().SetActive(isShown);
    _line->SetActive(hasLine);
}

void MeWindowControl::Select(bool isSelected) {
    _button->Colors.Normal.A = isSelected ? 1 : 0;
    _button->OnState(_button->State(), true);
}

}  // namespace ui
