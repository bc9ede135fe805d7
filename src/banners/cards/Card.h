#pragma once

#include "banners/cards/CardContent.h"
#include "banners/cards/WidgetData.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/layout/LayoutSource.h"
#include "engine/layout/Rect.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/PressableButton.h"

namespace banners {

/// One card of the list below the solved board: a header with countdown and button, and the feature's
/// content. Features don't meet it: they hand over WidgetData. Its place in the list is there from the start;
/// its face comes later, and may move freely in it.
class Card final : public engine::Component, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit);

    /// Once, right after it was made.
    void Initialize(WidgetData data);

    const QuellWidgetId& Id() const { return _data.Id; }
    bool IsWorthShowing() const;
    /// None: content that is only there.
    CardContent* Content() const { return _content.Get(); }

    void SetButton(const engine::TextKey& textKey, bool canTap);
    /// Something new waits behind the button.
    void ShowBadge();

    void SetPosition(int position) { *_data.Position = position; }
    /// It comes down from above.
    void Come();
    /// It fades, and those below it close the gap. The node has gone then.
    void Leave();
    /// The share of its height that the list leaves it.
    float Room() const { return _room; }

    engine::LayoutWishes Wishes(engine::Axis axis) override;

private:
    WidgetData _data;
    engine::Ref<engine::Rect> _face;
    engine::Ref<engine::Node> _header, _time, _badge, _place;
    engine::Ref<ui::Countdown> _countdown;
    engine::Ref<ui::PressableButton> _button;
    engine::Ref<core::LocalizedSdfTextField> _buttonText;
    engine::Ref<CardContent> _content;
    core::Deadline _end;
    float _room = 1;
};

}  // namespace banners
