#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "ui/kit/QuellSwitch.h"
#include "ui/kit/RollingBadge.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace ui {

/// The content of a row. It comes from its template or from a record of EntryCards.
struct EntryLook {
    std::shared_ptr<const engine::Sprite> Icon;        // null: the text begins at the edge
    std::optional<engine::Color> IconBackgroundColor;  // none: white
    engine::TextKey TextKey;
    std::vector<std::string> TextValues;  // replaces {0} in the text
    engine::TextKey SubtitleKey;
    void Fields(engine::Visitor& visit);
};

/// A row of a card: an icon on a plate, a text, and a control at the end. Its template is kit/link_row, which
/// opens something, kit/switch_row, or kit/row, which only shows something. A line separates it from the row
/// above.
class EntryRow final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Raised when the row is tapped. A switch has its new value already.
    engine::Event<> OnClick;

    void SetLook(const EntryLook& look);
    /// Shows a text at the end of the row. Its letters are in reading order, also in Arabic.
    void SetValue(const std::string& text);
    /// The number of news behind the row. 0: no badge; below 0: a dot.
    void SetBadge(int count);
    bool IsOn() const { return _switch->Value(); }
    void SetIsOn(bool isOn, bool isAnimated = false) { _switch->SetValue(isOn, isAnimated); }
    void SetIsInteractable(bool isInteractable);
    /// Marks the row, because its pane is open beside it.
    void SetIsSelected(bool isSelected);
    void SetHasChevron(bool hasChevron) {
        if (_chevron) _chevron->SetActive(hasChevron);
    }

    void OnCreate() override;
    void OnLate(float) override;

private:
    void Press();
    void PaintBadge();

    EntryLook _look;
    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Image> _iconImage, _iconBackground;
    engine::Ref<core::LocalizedSdfTextField> _text, _subtitle, _value;
    engine::Ref<RollingBadge> _badge;
    engine::Ref<engine::Node> _dot;
    engine::Ref<QuellSwitch> _switch;    // null except in kit/switch_row
    engine::Ref<engine::Node> _chevron;  // null except in kit/link_row
    engine::Ref<engine::Rect> _line;
};

}  // namespace ui
