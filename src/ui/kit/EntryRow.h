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

/// What a row says: written in its template or in a record of EntryCards.
struct EntryLook {
    std::shared_ptr<const engine::Sprite> Icon;        // none: the text begins at the edge
    std::optional<engine::Color> IconBackgroundColor;  // none: white
    engine::TextKey TextKey;
    std::vector<std::string> TextValues;  // for its {0}
    engine::TextKey SubtitleKey;
    void Fields(engine::Visitor& visit);
};

/// A row of a card: an icon on a plate, a text, and behind it what the row is for. From kit/link_row, which
/// opens something, kit/switch_row, or kit/row, which only tells something. A line parts it from the row
/// above.
class EntryRow final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// The row was tapped. One with a switch has its new value by then.
    engine::Event<> OnClick;

    void SetLook(const EntryLook& look);
    void SetValue(const std::string& text);  // at the end, in reading order
    /// How much is new behind it. 0: no badge; below 0: a dot.
    void SetBadge(int count);
    bool IsOn() const { return _switch->Value(); }
    void SetIsOn(bool isOn, bool isAnimated = false) { _switch->SetValue(isOn, isAnimated); }
    void SetIsInteractable(bool isInteractable);
    /// What it opens stands beside it.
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
    engine::Ref<QuellSwitch> _switch;    // kit/switch_row
    engine::Ref<engine::Node> _chevron;  // kit/link_row
    engine::Ref<engine::Rect> _line;
};

}  // namespace ui
