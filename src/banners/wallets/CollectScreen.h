#pragma once

#include "banners/wallets/GiftBadge.h"
#include "banners/wallets/WalletChip.h"
#include "core/runtime/FeatureScope.h"
#include "engine/run/Routine.h"
#include "ui/effects/Flight.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace banners {

/// How the gifts of a card are collected.
struct CollectRules {
    /// The reward whose video doubles a gift: a key of screens/rewarded/rewards.xml.
    std::string RewardedKey = "wallet_gift";
    /// Whether a touch ends the animations at once, so that the card shows what the player has now. Otherwise
    /// a touch only shortens the wait before the gifts fly.
    bool EnableForceAnimationKillLogic = false;
    /// The drawing order of the collect screen among all windows, for a card on a screen that has one, too.
    /// The offer of a video opens above the collect screen.
    std::optional<int> SortingIndex = {};
};

/// A gift on the collect screen.
struct CollectedGift {
    WalletGift Gift;
    engine::Ref<WalletChip> Chip;  // the chip in the card, where the gift lands
    engine::Ref<GiftBadge> Badge = {};
    bool IsDoubled = false;
    engine::Ref<ui::Flight> Flight = {};  // the gift on its way to the chip

    int Total() const { return Gift.StartAmount + Gift.Amount * (IsDoubled ? 2 : 1); }
};
/// The gifts that a card and the collect screen share. Either of the two may be deleted first.
using CollectedGifts = std::vector<CollectedGift>;

struct CollectScreenData {
    std::shared_ptr<CollectedGifts> Gifts;
    CollectRules Rules;
    std::shared_ptr<const core::FeatureContent> Feature;  // the texts, colors and sounds of the card
    ui::Callback OnCollected;                             // called when all gifts have landed on their chips
};

/// Shows each gift large. If a video can double a gift, the screen waits for a tap. Otherwise it continues
/// after a moment, or at once after a touch. Then the gifts fly to their chips.
class CollectScreen final : public ui::AbstractWindowViewController, public ui::IOpen<CollectScreenData> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "g_wallets_collect"; }
    void Open(CollectScreenData data) override;
    /// To be called when a gift was removed. The screen continues if no gift is left that a video can double.
    void FollowGifts();

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnEscape() override {}  // the player already has the gifts, so there is nothing to cancel

private:
    static bool MayBeDoubled(const CollectedGift& gift);
    bool IsVideoOffered() const;
    void ShowOffer();
    CollectedGift* GiftOf(const GiftBadge& badge) const;
    void AskForVideo(const GiftBadge& badge);
    void Doubled(const GiftBadge& badge);
    void TellDoubled(const GiftBadge& badge);
    void ShowDoubled(const GiftBadge& badge);
    void GoOnWithoutOffer();
    void Collect();
    void Skip();

    engine::Ref<engine::Node> _rows, _hint;
    engine::Ref<ui::QuellAnimatedButton> _collect;
    std::shared_ptr<const engine::Template> _row, _badge;
    int _elementsPerRow = 3;

    CollectScreenData _data;
    bool _isCollected = false;
    bool _isDoubling = false;  // a video was watched, and the doubled gift is being shown
    bool _isHurried = false;   // the player has touched the screen before it was ready
    engine::RoutineHandle _goesOn;
    engine::RoutineHandle _press;
};

}  // namespace banners
