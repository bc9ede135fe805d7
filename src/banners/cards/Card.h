#pragma once

#include "banners/cards/CardContent.h"
#include "banners/cards/WidgetData.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/layout/LayoutSource.h"
#include "engine/layout/Rect.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/PressableButton.h"

namespace banners {

/// A card below the picture after a level: a header with countdown and button, and the feature's content.
/// Features don't use this class, but WidgetData. The card has its place in the list from the start, so the
/// other cards don't move when it becomes visible.
class Card final : public engine::Component, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit);

    /// Fills the card. Must be called once, after the card was made.
    void Initialize(WidgetData data);

    const QuellWidgetId& Id() const { return _data.Id; }
    bool IsWorthShowing() const;
    /// The component on the root of the card's content. Null if it isn't a CardContent.
    CardContent* Content() const { return _content.Get(); }

    void SetButton(const CardText& text, bool canTap);
    /// Shows a badge on the button, because something new waits behind it.
    void ShowBadge();
    /// Where the content sends what the player has won: the button, or another node that the card's template
    /// names.
    const engine::Node& Target() const { return _target ? *_target : _button->GetNode(); }

    void SetPosition(int position) { *_data.Position = position; }
    /// The card appears at once.
    void Show();
    /// The card appears and moves down to its place.
    void Come();
    /// The card fades out, and the cards below close the gap. Then its node is deleted.
    void Leave();
    /// How much of its height the card takes up in the list: 1, and less and less while it leaves.
    float Room() const { return _room; }
    const engine::Rect& Face() const { return *_face; }  // the card without the gap above it

    engine::LayoutWishes Wishes(engine::Axis axis) override;

private:
    WidgetData _data;
    engine::Ref<engine::Rect> _face;
    engine::Ref<engine::Node> _header, _time, _badge, _place, _target;
    engine::Ref<ui::Countdown> _countdown;
    engine::Ref<ui::PressableButton> _button;
    engine::Ref<core::LocalizedSdfTextField> _buttonText;
    engine::Ref<CardContent> _content;
    core::Deadline _end;
    float _room = 1;
};

}  // namespace banners
