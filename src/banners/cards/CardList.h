#pragma once

#include "banners/cards/Card.h"
#include "engine/input/ScrollView.h"
#include "engine/run/Routine.h"

#include <memory>
#include <vector>

namespace banners {

/// The cards below the picture after a level. They have their places from the start, so nothing jumps when
/// they appear. They appear one after another, and some then play an animation. Until all of that is over,
/// the screen's content can't be scrolled.
class CardList final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Replaces all cards. The new ones are invisible until Reveal.
    void Fill(std::vector<WidgetData> cards);
    /// The share of its usual space that the list needs: 1 if there are cards, 0 if there are none.
    float Room() const;
    /// Shows the cards one after another, and then plays their animations. To be called after each Fill.
    void Reveal();
    /// Ends Reveal when the screen is hidden. It begins anew when the screen is shown again.
    void StopReveal() { _reveal.Stop(); }
    /// Shows all cards at once, without any animation. Does nothing while Reveal is under way.
    void ShowWidgets();

    /// Sets whether the screen with the cards is the top window. No animation starts while another window is
    /// above it.
    void SetIsOnTop(bool isOnTop);
    /// Removes the card with this id, or the part of a card that has it.
    void Remove(const QuellWidgetId& id);

    bool KeepsOrientation = false;  // the device can't turn the screen while the cards appear

private:
    void Number();
    engine::Routine RevealAll();
    void Play(const engine::Ref<Card>& card);
    void ScrollTo(const Card& card);

    engine::Ref<engine::ScrollView> _scroll;  // scrolls all of the win screen's content, not only the cards
    engine::Ref<engine::Node> _list;
    engine::Ref<engine::Node> _instead;  // fills the space if there are no cards
    std::shared_ptr<const engine::Template> _card;

    std::vector<engine::Ref<Card>> _cards;
    engine::RoutineHandle _reveal;
    /// The number of cards whose animation is running. Each Fill begins with a new counter, so that removed
    /// cards don't count.
    std::shared_ptr<int> _moving = std::make_shared<int>();
    bool _isOnTop = false;
};

}  // namespace banners
