#pragma once

#include "banners/WidgetId.h"
#include "banners/cards/CardText.h"
#include "core/runtime/Deadline.h"
#include "core/runtime/FeatureScope.h"
#include "engine/scene/Template.h"
#include "ui/kit/TimerFormatter.h"
#include "ui/windows/WindowContract.h"

#include <functional>
#include <memory>
#include <optional>

namespace banners {

/// A small round button in a card's header.
struct CardButton {
    CardText Text;
    ui::Callback Click = {};  // called after the button's sound
};

/// A card below the picture after a level. Fields that aren't set aren't shown. A card without countdown and
/// button has no header.
struct WidgetData {
    QuellWidgetId Id;
    int Priority = 0;  // cards with smaller numbers come first

    /// The feature's own texts, colors and sounds.
    std::shared_ptr<const core::FeatureContent> Feature = {};
    /// The card shows a countdown to this time, in UTC or local. At the end, the countdown disappears.
    std::optional<engine::Date> End = {};
    core::ServerClock Clock = {};
    ui::ITimerFormatter TimerFormatter = {};  // none: the two largest units
    std::optional<CardButton> Button = {};

    /// The card's content: `PromoCard::Of`, `WalletCard::Of`, or the feature's own. The card is as high as
    /// its layout. If the component on its root is a CardContent, it may have an animation.
    std::shared_ptr<const engine::Template> Content = {};
    std::function<void(engine::Node&)> FillContent = {};
    /// The feature's own form of the card around the content, from `banners/card`. None: the game's.
    std::shared_ptr<const engine::Template> Card = {};

    /// Called when the player sees the card. The feature reports that, and stores what the card has told.
    std::function<void()> Shown = {};
    /// The card's place among all cards on the screen, from 1. Changes if a card above it is removed. -1 when
    /// the card itself was removed.
    std::shared_ptr<int> Position = std::make_shared<int>(0);
};

}  // namespace banners
