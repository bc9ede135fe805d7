#pragma once

#include "banners/WidgetId.h"
#include "core/runtime/Deadline.h"
#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/scene/Template.h"
#include "ui/windows/WindowContract.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace banners {

/// A small pill in a card's header.
struct CardButton {
    engine::TextKey TextKey;
    ui::Callback Click = {};  // the click has sounded
};

/// A card below the picture on the screen after a level. What is left out isn't there; without countdown and
/// button a card has no header.
struct WidgetData {
    QuellWidgetId Id;
    int Priority = 0;  // the smallest comes first
    /// To something that the player has never opened. After levels of the main road, whose pictures deserve
    /// the room, there are none.
    bool IsInvitation = false;

    /// The feature's own texts, colors and sounds.
    std::shared_ptr<const core::FeatureContent> Feature = {};
    /// A countdown to that moment, in UTC; it goes then.
    std::optional<engine::Date> End = {};
    core::ServerClock Clock = {};
    std::optional<CardButton> Button = {};

    /// What the card is about: `PromoCard::Of`, `WalletCard::Of`, or the feature's own. Its layout says how
    /// high it is. If the component on its root is a CardContent, it may move once the card has come.
    std::shared_ptr<const engine::Template> Content = {};
    std::function<void(engine::Node&)> FillContent = {};

    /// For the feature's own analytics events: it is seen now.
    std::function<void()> Shown = {};
    /// Which one of all that are shown it is, from 1. Follows when one before it goes.
    std::shared_ptr<int> Position = std::make_shared<int>(0);
};

}  // namespace banners
