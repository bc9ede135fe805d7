#pragma once

#include "banners/wallets/WalletGift.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"

namespace banners {

/// Something that the player collects, with its icon and number.
class WalletChip final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const WalletGift& gift);
    void SetAmount(int amount);
    /// Counts up to this amount. With `isHeard` there is a sound at each step. If several chips count, only
    /// one of them should be heard.
    void CountTo(int amount, bool isHeard);
    bool IsCounting() const { return _counting.Active(); }
    void EndCounting() { engine::Kill(_counting); }  // shows the last number at once
    const engine::Rect& Icon() const { return engine::RectOf(_icon->GetNode()); }

private:
    engine::Ref<engine::Image> _icon;
    engine::Ref<core::LocalizedSdfTextField> _text;
    ui::IAmountFormatter _formatter;
    int _amount = 0;
    engine::Tween _counting;
};

}  // namespace banners
