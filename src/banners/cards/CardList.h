#pragma once

#include "banners/cards/Card.h"
#include "engine/input/ScrollView.h"
#include "engine/run/Routine.h"

#include <memory>
#include <vector>

namespace banners {

/// The cards below the picture after a level. Their room is there from the start, so nothing jumps when they
/// come: one after another, each with its own movement if it has one. Nobody has to wait for them.
class CardList final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// In place of earlier ones, still unseen.
    void Fill(std::vector<WidgetData> cards);
    bool IsEmpty() const { return _cards.empty(); }
    /// 1 with cards, 0 without; in between while the last one leaves.
    float Room() const;
    /// They come, and then move: those that share it at once, the others in turn. Must be asked once for each
    /// filling.
    void Reveal();

    /// A window lies above: no card begins to move.
    void SetIsOnTop(bool isOnTop);
    /// That card, or that part of one, has no sense any more.
    void Remove(const QuellWidgetId& id);

    void OnLate(float) override;

private:
    void Number();
    engine::Routine RevealAll();
    void Play(const engine::Ref<Card>& card);
    bool ScrollTo(const Card& card);

    engine::Ref<engine::ScrollView> _scroll;  // shows the list among other things
    engine::Ref<engine::Node> _list;
    engine::Ref<engine::Node> _instead;  // the room that is left free without cards
    std::shared_ptr<const engine::Template> _card;

    std::vector<engine::Ref<Card>> _cards;
    engine::RoutineHandle _reveal;
    engine::Tween _way;
    /// How many cards are in their own animation. Each filling counts for itself.
    std::shared_ptr<int> _moving = std::make_shared<int>();
    bool _isOnTop = false;
};

}  // namespace banners
