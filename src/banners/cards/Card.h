#pragma once

#include "banners/cards/CardContent.h"
#include "banners/cards/WidgetData.h"
#include "engine/draw/CanvasGroup.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/QuellAnimatedButton.h"

namespace banners {

/// One card of the list below the solved board: a header with countdown and button, and the feature's
/// content. Features don't meet it: they hand over WidgetData.
class Card final : public engine::Component {
public:
    static void Fields(Card& self, engine::Visitor& visit);

    /// Once, right after it was made.
    void Initialize(WidgetData data);

    const QuellWidgetId& Id() const { return _data.Id; }
    bool IsWorthShowing() const;
    /// None: content that is only there.
    CardContent* Content() const { return _content.Get(); }
    engine::CanvasGroup& Group() const { return *_group; }
    /// What the list moves: the card itself, on its place.
    engine::Rect& Face() const { return *_face; }
    void NoteShown(int position) const;

private:
    WidgetData _data;
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Rect> _face;
    engine::Ref<engine::Node> _header, _time, _place;
    engine::Ref<ui::Countdown> _countdown;
    engine::Ref<ui::QuellAnimatedButton> _button;
    engine::Ref<CardContent> _content;
    core::Deadline _end;
};

}  // namespace banners
