#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "events/postcard/cards/PostcardLook.h"
#include "events/postcard/cards/PostcardState.h"
#include "ui/effects/Lip.h"
#include "ui/kit/PressableButton.h"
#include "ui/kit/ProgressBars.h"
#include "ui/themes/ThemedComponents.h"
#include "ui/windows/WindowContract.h"

namespace events::postcard {

/// A cell on a postcard. It covers a piece of the picture until its level is won.
class PostcardCell final : public ui::PressableButton {
public:
    void Fields(engine::Visitor& visit);

    /// Shows a cell. `look` must outlive this object.
    void Show(const CellState& state, const PostcardLook& look, float size);
    /// Marks the cell of the next level to play, or removes the mark.
    void Choose(bool isChosen);
    /// The cell gets a stamp and falls off, because its level was won.
    void ComeOff(ui::Callback done);

    // ---- For a preview of the level
    /// The mark of the next level to play. In a begun level, the ring around it.
    engine::Rect& Mark() const { return engine::RectOf(_ring ? _ring->GetNode() : _next->GetNode()); }
    float Scale() const { return _body->GetNode().Scale.Y; }

private:
    void PaintCell(const CellColors& colors);
    void Breathe();

    engine::Ref<engine::Rect> _body;  // the cell, 80 by 80, scaled to its size on the screen
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Image> _tile;
    engine::Ref<engine::Node> _background, _dot;
    engine::Ref<engine::Image> _next, _won;
    std::shared_ptr<const engine::Template> _ringTemplate;

    engine::Ref<ui::RoundedProgressBar> _ring;  // a ring that shows the progress in a begun level
    const PostcardLook* _look = nullptr;
    CellState _state;
    engine::Tween _breath;
};

}  // namespace events::postcard
