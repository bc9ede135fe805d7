#pragma once

#include "banners/cards/CardContent.h"
#include "banners/cards/WidgetData.h"
#include "banners/wallets/CollectScreen.h"

#include <memory>
#include <vector>

namespace banners {

/// The content of a card with a chip for each gift of the level. After the card has appeared, the collect
/// screen shows the gifts large and offers to double them by a video. Then they fly to their chips, which
/// count up.
///
///     if (!gifts.empty()) cards.push_back(banners::WalletCard::Of(gifts, {.Id = _id, .Priority = 0}));
class WalletCard final : public CardContent {
public:
    void Fields(engine::Visitor& visit);

    /// Puts the gifts into a card.
    static WidgetData Of(std::vector<WalletGift> gifts, WidgetData card, CollectRules rules = {});

    void Fill(const std::vector<WalletGift>& gifts, CollectRules rules = {});

    bool IsWorthShowing() const override { return !_gifts->empty(); }
    bool HasAnimation() const override { return !_isCollected; }
    bool IsNeedFocusForAnimation() const override { return true; }
    void LaunchAnimation(ui::Callback onComplete) override;
    void OnScreenShow() override;
    bool OnWidgetTerminationRequest(const QuellWidgetId& id) override;

private:
    engine::Ref<engine::Node> _rows;
    std::shared_ptr<const engine::Template> _row, _chip;
    int _elementsPerRow = 3;

    std::shared_ptr<CollectedGifts> _gifts = std::make_shared<CollectedGifts>();
    CollectRules _rules;
    bool _isCollected = false;
};

}  // namespace banners
