#pragma once

#include "banners/WidgetId.h"
#include "engine/data/Keys.h"
#include "engine/scene/Component.h"
#include "ui/windows/WindowContract.h"

#include <string>

namespace banners {

/// Cards whose animation is shared play it as soon as they come. Isolated ones wait for each other.
enum class WidgetAnimationType { Isolated = 0, Shared = 1 };

/// For a card's content that does more than be there: the component on its template's root derives from it.
class CardContent : public engine::Component {
public:
    /// False: there is nothing to show after all, and the card stays away. Asked once it is filled.
    virtual bool IsWorthShowing() const { return true; }

    virtual bool HasAnimation() const { return false; }
    virtual WidgetAnimationType AnimationType() const { return WidgetAnimationType::Isolated; }
    /// The list scrolls to the card first.
    virtual bool IsNeedFocusForAnimation() const { return false; }
    /// Must call back, also when it was cut short: the next card waits for it. The player doesn't.
    virtual void LaunchAnimation(ui::Callback onComplete) { onComplete(); }

    /// The screen takes input: for the first time, or again after a popup. Numbers may be others now.
    virtual void OnScreenShow() {}
    /// The card's button was tapped. True: the content has served it itself, and the button's own click isn't
    /// called.
    virtual bool OnButtonTap() { return false; }
    /// Something has no sense any more that isn't the whole card. False: it knows nothing of it.
    virtual bool OnWidgetTerminationRequest(const QuellWidgetId&) { return false; }

protected:
    /// Of the card around it, for content that changes while it is seen. No key: there is none now.
    void SetButton(const engine::TextKey& textKey, bool canTap = true);
};

}  // namespace banners
