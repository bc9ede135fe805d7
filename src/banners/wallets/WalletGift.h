#pragma once

#include "banners/WidgetId.h"
#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"

#include <functional>
#include <memory>
#include <optional>

namespace banners {

/// What a level gave, and of what there is more now. It has been granted and saved before anybody hands this
/// over: the card only tells about it.
struct WalletGift {
    QuellWidgetId Id = {};  // a request to remove the card may name one gift alone
    std::shared_ptr<const engine::Sprite> Icon = {};
    engine::ColorKey IconColorKey = "white"_color;  // for icons that take a color
    int StartAmount = 0;                            // before the gift
    int Amount = 0;                                 // below 1 there is nothing to show

    /// Grants the same once more, and saves it: a video was watched. None: this gift isn't doubled.
    /// It may be called after the screen has gone.
    std::function<void()> Double = {};
    /// How much there is now, for a card that is seen again later. None: what the card counted up to.
    std::function<std::optional<int>()> UpdateAmountRequest = {};

    /// For the feature's own analytics events: the collect screen shows it as which one of all, from 1.
    std::function<void(int position, bool isVideoOffered)> ShowCollectWindow = {};
    std::function<void()> ClickOnReward = {}, RewardCompleted = {}, ClickOnCollect = {};
};

}  // namespace banners
