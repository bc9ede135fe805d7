#pragma once

#include "banners/cards/CardContent.h"
#include "banners/cards/WidgetData.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/input/Slider.h"
#include "engine/tween/Tween.h"
#include "events/preparation/field/FieldLook.h"
#include "events/preparation/points/CardNumbers.h"

#include <memory>

namespace events::preparation {

struct ProgressCardData {
    std::shared_ptr<const FieldLook> Look;  // has the gift's picture
    CardNumbers Numbers;
    int Steps = 0;
    bool CountsPoints = false;  // the event counts points, not won levels
    bool IsMoving = false;      // there is progress that the last card didn't show
    bool HasGifts = false;      // earlier gifts are ready, and wait on the event's screen
};

/// The content of a card after a level that counts for the event: how much is missing until the next gift. A
/// finished gift flies to the card's button.
class ProgressCard final : public banners::CardContent {
public:
    void Fields(engine::Visitor& visit);
    /// `card.Content` may be an event's own form of this content.
    static banners::WidgetData Of(ProgressCardData progress, banners::WidgetData card);

    bool HasAnimation() const override { return _data.IsMoving; }
    bool IsNeedFocusForAnimation() const override { return _data.IsMoving; }
    void LaunchAnimation(ui::Callback onComplete) override;

private:
    void Fill(ProgressCardData data);
    void ShowNumbers(int progress, int target, int items);
    void ShowBar(float progress, int target);
    void SendGift();
    void GoOn();

    engine::Ref<core::LocalizedSdfTextField> _title, _text, _completedText;
    engine::Ref<engine::Slider> _bar;
    engine::Ref<engine::Image> _giftBox, _giftLid;
    engine::Ref<engine::Node> _gift, _check;  // the check mark takes the place of the last gift
    engine::Ref<engine::CanvasGroup> _going, _completed;

    ProgressCardData _data;
    engine::Tween _animation;
};

}  // namespace events::preparation
