#include "ui/kit/EntryRow.h"

#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/RowColumn.h"
#include "ui/themes/ThemeManager.h"
#include "ui/themes/ThemedComponents.h"

#include <utility>

namespace ui {

namespace {

void ShowText(
    core::LocalizedSdfTextField& field, const std::string& key, std::vector<std::string> values = {}) {
    field.GetNode().SetActive(!key.empty());
    if (!key.empty()) field.SetKey(key, std::move(values));
}

}  // namespace

void EntryLook::Fields(engine::Visitor& visit) {
    VISIT(Icon, IconBackgroundColor, TextKey, SubtitleKey);
}

void EntryRow::Fields(engine::Visitor& visit) {
    _look.Fields(visit);
    VISIT(_button,
        _iconImage,
        _iconBackground,
        _text,
        _subtitle,
        _value,
        _badge,
        _dot,
        _switch,
        _chevron,
        _line);
}

void EntryRow::OnCreate() {
    SetLook(_look);
    _button->OnClick.Add(*this, &EntryRow::Press);
    if (_switch) _switch->OnClick.Add(*this, [this] { OnClick.Raise(); });
    Themes().OnColorsChanged.Add(*this, &EntryRow::PaintBadge);
    PaintBadge();
}

void EntryRow::SetLook(const EntryLook& look) {
    _look = look;
    _iconBackground->GetNode().SetActive(look.Icon != nullptr);
    _iconImage->SetSprite(look.Icon);
    _iconBackground->SetColor(look.IconBackgroundColor.value_or(engine::Color::White()));
    ShowText(*_text, look.TextKey, look.TextValues);
    ShowText(*_subtitle, look.SubtitleKey);
    // The line that separates two rows begins at the same place as the text.
    const auto& row = *Get<engine::Row>();
    const auto& plate = *_iconBackground->Get<engine::LayoutElement>();
    const float beforeText = row.Padding.Left + (look.Icon ? plate.Preferred.X + row.Spacing : 0);
    _line->SetOffsets({beforeText, -0.5f}, {0, 0.5f});
}

void EntryRow::SetValue(const std::string& text) {
    _value->GetNode().SetActive(!text.empty());
    _value->SetText(text);
}

void EntryRow::SetBadge(int count) {
    _badge->GetNode().SetActive(count > 0);
    _dot->SetActive(count < 0);
    if (count > 0) _badge->Show(engine::Format("{0}", count));
}

void EntryRow::PaintBadge() {
    _badge->Paint(
        ThemeColor("me_window_button_badge_color"_color, GetNode()), ThemeColor("white"_color, GetNode()));
}

void EntryRow::SetIsInteractable(bool isInteractable) {
    _button->SetInteractable(isInteractable);
    if (_switch) _switch->SetInteractable(isInteractable);
}

void EntryRow::SetIsSelected(bool isSelected) {
    _text->Get<ThemedColor>()->SetColorKey(
        isSelected ? "me_window_title_text_selected"_color : "me_window_button_title"_color);
    _button->Colors.Normal.A = isSelected ? 1 : 0;
    _button->OnState(_button->State(), true);
}

void EntryRow::Press() {
    if (!_switch) return OnClick.Raise();
    engine::PointerEvent tap;
    _switch->OnPointerDown(tap);  // a tap on the row has the same effect as one on the switch
}

void EntryRow::OnLate(float) {
    bool isBelowRow = false;
    for (const auto& other : GetNode().Parent()->Children()) {
        if (other.get() == &GetNode()) break;
        if (other->Active()) isBelowRow = other->Get<EntryRow>() != nullptr;
    }
    _line->GetNode().SetActive(isBelowRow);
}

}  // namespace ui
