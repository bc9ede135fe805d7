#pragma once

#include "banners/WidgetId.h"
#include "banners/cards/CardText.h"
#include "engine/scene/Component.h"
#include "ui/windows/WindowContract.h"

namespace banners {

/// When a card plays its animation. Shared: as soon as the card appears. Isolated: after those of earlier
/// cards.
enum class WidgetAnimationType { Isolated = 0, Shared = 1 };

/// The content of a card that has an animation or can change. A component on the root of the content's
/// template derives from this class.
class CardContent : public engine::Component {
public:
    /// Called after the card was filled. Returns false if the card has nothing to show; then the card is
    /// removed.
    virtual bool IsWorthShowing() const { return true; }

    virtual bool HasAnimation() const { return false; }
    virtual WidgetAnimationType AnimationType() const { return WidgetAnimationType::Isolated; }
    /// Whether the list must scroll to the card before its animation.
    virtual bool IsNeedFocusForAnimation() const { return false; }
    /// Plays the card's animation. It must call `onComplete`, even if the animation is stopped, because the
    /// next card waits for that.
    virtual void LaunchAnimation(ui::Callback onComplete) { onComplete(); }

    /// Called when the screen with the cards takes input: at first, and after each popup over it. The numbers
    /// on the card may have changed meanwhile.
    virtual void OnScreenShow() {}
    /// Called when the card's button was tapped. If this returns true, the button does nothing else.
    virtual bool OnButtonTap() { return false; }
    /// Asks to remove a part of the card that has this id. Return false if there is no such part.
    virtual bool OnWidgetTerminationRequest(const QuellWidgetId&) { return false; }

protected:
    /// Changes the card's button. Without a text, the button is hidden.
    void SetButton(const CardText& text, bool canTap = true);
};

}  // namespace banners
