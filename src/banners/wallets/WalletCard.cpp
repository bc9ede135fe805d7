#include "banners/wallets/WalletCard.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <utility>

namespace banners {

void WalletCard::Fields(engine::Visitor& visit) {
    VISIT(_rows, _row, _chip, _elementsPerRow);
}

WidgetData WalletCard::Of(std::vector<WalletGift> gifts, WidgetData card, CollectRules rules) {
    card.Content = engine::Assets().Get<engine::Template>("banners/wallet");
    card.FillContent = [gifts = std::move(gifts), rules = std::move(rules)](
                           engine::Node& content) { content.Get<WalletCard>()->Fill(gifts, rules); };
    return card;
}

void WalletCard::Fill(const std::vector<WalletGift>& gifts, CollectRules rules) {
    _rules = std::move(rules);
    engine::Node* row = nullptr;
    for (const WalletGift& gift : gifts) {
        if (gift.Amount < 1) continue;
        if (_gifts->size() % static_cast<std::size_t>(_elementsPerRow) == 0) {
            row = &engine::Instantiate(*_row, _rows.Get());
        }
        const auto& look = gift.WalletChipsTemplate ? gift.WalletChipsTemplate : _chip;
        auto& chip = *engine::Instantiate(*look, row).Get<WalletChip>();
        chip.Show(gift);
        _gifts->push_back({.Gift = gift, .Chip = chip});
    }
}

void WalletCard::LaunchAnimation(ui::Callback onComplete) {
    _isCollected = true;
    auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    const auto& feature = core::FeatureScope::Of(GetNode())->Content();
    const bool isOpen =
        windows && windows->Open<CollectScreen>({_gifts, _rules, feature, onComplete}, {.IsPopup = true});
    if (isOpen) return;
    for (const CollectedGift& gift : *_gifts) gift.Chip->SetAmount(gift.Total());
    onComplete();
}

void WalletCard::OnScreenShow() {
    if (!_isCollected) return;
    for (const CollectedGift& gift : *_gifts) {
        if (gift.Flight || !gift.Gift.UpdateAmountRequest) continue;
        if (const auto amount = gift.Gift.UpdateAmountRequest()) gift.Chip->SetAmount(*amount);
    }
}

bool WalletCard::OnWidgetTerminationRequest(const QuellWidgetId& id) {
    const auto found = std::ranges::find(*_gifts, id, [](const CollectedGift& gift) { return gift.Gift.Id; });
    if (found == _gifts->end()) return false;
    if (found->Badge) engine::Destroy(found->Badge->GetNode());
    engine::Destroy(found->Chip->GetNode());
    _gifts->erase(found);
    auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    // The collect screen is only told if it is open, because `GetController` would make a new one.
    const bool isOpen = windows && windows->IsOpened<CollectScreen>();
    if (isOpen) windows->GetController<CollectScreen>()->FollowGifts();
    return true;
}

}  // namespace banners
