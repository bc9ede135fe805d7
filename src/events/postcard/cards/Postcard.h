#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Particles.h"
#include "engine/input/PointerEvents.h"
#include "events/postcard/cards/PostcardCell.h"
#include "events/postcard/cards/StageAnimation.h"

#include <vector>

namespace events::postcard {

/// A postcard: a picture behind the cells of its levels, or a closed card that isn't open yet.
class Postcard final : public engine::Component, public engine::PointerClick {
public:
    void Fields(engine::Visitor& visit);

    /// Shows a card. `look` must outlive this object.
    void Show(const CardState& card, const CardLook& own, const PostcardLook& look);
    /// Sets the card's width and height, and the gap to the next card. Both are in units.
    void Resize(float side, float gap);
    /// Whether the card is in the middle of the screen.
    void SetIsInSight(bool isInSight, bool isAnimated);

    /// Marks this cell. None: no cell is marked.
    void Choose(std::optional<std::size_t> cell);
    engine::Event<std::size_t> CellTapped;
    engine::Event<> Missed;  // the player has tapped the card beside its cells
    void OnPointerClick(engine::PointerEvent&) override { Missed.Raise(); }

    /// The cell's level was won: the cell falls off and shows its piece of the picture.
    void TakeOff(std::size_t cell, ui::Callback done);
    /// All levels are won: the card jumps, and gets its stamp.
    void Celebrate(float delay, ui::Callback done);

    const PostcardCell& Cell(std::size_t cell) const { return *_cells.at(cell); }
    engine::Rect& Area() const { return *_size; }

private:
    void ShowCount(std::size_t won);
    void ShowStamp(bool isShown);

    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Rect> _size;  // the card, 320 by 320, scaled to its size on the screen
    engine::Ref<engine::Node> _leap;  // the card's node that jumps when the card is full
    engine::Ref<engine::Image> _picture, _locked, _stamp;
    engine::Ref<engine::CanvasGroup> _stampGroup;
    engine::Ref<engine::Rect> _grid;
    engine::Ref<engine::Particles> _burst;
    engine::Ref<engine::CanvasGroup> _counter;
    engine::Ref<core::LocalizedSdfTextField> _count;
    std::shared_ptr<const engine::Template> _cell;

    CardState _card;
    const PostcardLook* _look = nullptr;
    std::vector<engine::Ref<PostcardCell>> _cells;
    engine::Ref<StageAnimation> _done;
    std::optional<std::size_t> _chosen;
    bool _isCrowded = false;
    engine::Tween _fade, _counterFade, _stampFade;
};

}  // namespace events::postcard
