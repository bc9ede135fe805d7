#pragma once

#include "engine/layout/RowColumn.h"
#include "engine/text/TextInput.h"
#include "screens/rateus/RateUsPopup.h"
#include "ui/kit/QuellAnimatedButton.h"

namespace screens {

/// A letter to the makers: what could be better? The window stays above the soft keyboard. The letter goes to
/// the support desk.
class FeedbackWindowController final : public RateUsPopup {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "rate_us_feedback"; }
    void OnLate(float) override;

protected:
    void OnInit() override;
    void OnOrientationChanged(ui::QuellScreenOrientation) override { _input->ClearFocus(); }

private:
    void Send();

    engine::Ref<engine::TextInput> _input;
    engine::Ref<engine::Column> _place;  // the room above the keyboard
    engine::Ref<engine::Column> _panel;
    engine::Ref<ui::QuellAnimatedButton> _send, _cancel, _close;
    // In a place that is less high than `_littleRoom`, the panel has these margins, and not `_padding`.
    float _littleRoom = 328;
    engine::Edges _smallPadding{24, 24, 20, 16};
    engine::Edges _padding;  // the panel's margins in the template
    float _align = 0.5f;     // the panel's alignment before the keyboard opened
    float _highest = 0;      // how far the open keyboard moves up the lower edge of `_place`
};

}  // namespace screens
