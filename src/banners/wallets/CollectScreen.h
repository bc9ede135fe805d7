#pragma once

#include "banners/wallets/GiftBadge.h"
#include "banners/wallets/WalletChip.h"
#include "engine/run/Routine.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <memory>
#include <vector>

namespace banners {

/// A gift on its way into the player's hands.
struct CollectedGift {
    WalletGift Gift;
    engine::Ref<WalletChip> Chip;  // in the card
    engine::Ref<GiftBadge> Badge = {};
    bool IsDoubled = false;
    bool IsFlying = false;

    int Total() const { return Gift.StartAmount + Gift.Amount * (IsDoubled ? 2 : 1); }
};
/// Shared by the card and the screen: either may go first.
using CollectedGifts = std::vector<CollectedGift>;

struct CollectScreenData {
    std::shared_ptr<CollectedGifts> Gifts;
    ui::Callback OnCollected;  // all have reached their chips
};

/// Shows each gift large. Where a video may double one, it waits for the player; else it goes on by itself,
/// at a touch at once. Then the gifts fly into their chips.
class CollectScreen final : public ui::AbstractWindowViewController, public ui::IOpen<CollectScreenData> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "g_wallets_collect"; }
    void Open(CollectScreenData data) override;
    /// One of them has gone.
    void FollowGifts();

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    ui::Callback BackKeyAction() override {
        return [] {};  // the gifts are the player's: there is nothing to refuse
    }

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

    engine::Ref<engine::Node> _rows, _hint;
    engine::Ref<ui::QuellAnimatedButton> _collect;
    std::shared_ptr<const engine::Template> _row, _badge;
    int _elementsPerRow = 3;

    CollectScreenData _data;
    bool _isCollected = false;
    bool _isDoubling = false;  // a video was watched: the screen goes on once that was seen
    bool _isHurried = false;   // the player has touched the screen already
    engine::RoutineHandle _goesOn;
    engine::RoutineHandle _press;
};

}  // namespace banners
