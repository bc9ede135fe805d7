#pragma once

#include "banners/cards/CardContent.h"
#include "banners/cards/WidgetData.h"
#include "engine/draw/Sprite.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace banners {

/// What a level gave, and of what there is more now. It has been granted and saved before anybody hands this
/// over: the card only tells about it.
struct WalletGift {
    QuellWidgetId Id = {};  // a request to remove the card may name one gift alone
    std::shared_ptr<const engine::Sprite> Icon = {};
    int StartAmount = 0;  // before the gift
    int Amount = 0;       // below 1 there is nothing to show
    /// Grants the same once more, and saves it before it returns: a video was watched. None: no video.
    std::function<void()> Double = {};
    /// How much there is now, for a card that is seen again later. None: what the card counted up to.
    std::function<std::optional<int>()> UpdateAmountRequest = {};
    /// For the feature's own log events.
    std::function<void(int position, bool isVideoOffered)> ShowCollectWindow = {};
    std::function<void()> ClickOnReward = {}, RewardCompleted = {}, ClickOnCollect = {};
};

/// The content of a card with a chip for each thing that the level gave. Once the card has come, the collect
/// screen shows the gifts large, offers to double them by a video, and lets them fly into their chips, which
/// count up.
///
///     if (!gifts.empty()) cards.push_back(banners::WalletCard::Of(gifts, {.Id = _id, .Priority = 0}));
class WalletCard final : public CardContent {
public:
    /// The card with this content.
    static WidgetData Of(std::vector<WalletGift> gifts, WidgetData card);
};

}  // namespace banners
