#pragma once

#include "banners/WidgetId.h"
#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"
#include "ui/kit/AmountFormatter.h"

#include <functional>
#include <memory>
#include <optional>

namespace banners {

/// What a level gave the player. It must be saved before the card gets it, because the card only shows it.
struct WalletGift {
    QuellWidgetId Id = {};  // the gift can be removed from its card by this id
    std::shared_ptr<const engine::Sprite> Icon = {};
    engine::ColorKey IconColorKey = "white"_color;  // only for icons without a color of their own
    int StartAmount = 0;                            // how many the player had before this level
    int Amount = 0;                                 // a gift with less than 1 isn't shown
    ui::IAmountFormatter AmountFormatter = {};      // none: numbers as the language writes them

    /// Gives the player the same amount again, after a video, and saves it. None: this gift can't be doubled.
    /// This function may be called after the screen has closed.
    std::function<void()> Double = {};
    /// How many of these things the player has now, for a card that is shown again later. None: the number
    /// doesn't change.
    std::function<std::optional<int>()> UpdateAmountRequest = {};

    /// These functions are for the feature's own analytics. `position` is the gift's place on the collect
    /// screen, from 1.
    std::function<void(int position, bool isVideoOffered)> ShowCollectWindow = {};
    std::function<void()> ClickOnReward = {}, RewardCompleted = {}, ClickOnCollect = {};

    /// Templates of the gift's own for its `WalletChip` in the card and its `GiftBadge` on the collect
    /// screen. None: the usual ones.
    std::shared_ptr<const engine::Template> WalletChipsTemplate = {}, RewardBadgeTemplate = {};
};

}  // namespace banners
