#include "banners/wallets/WalletChip.h"

#include "banners/wallets/Counting.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/tween/Targets.h"
#include "ui/kit/AmountFormatter.h"
#include "ui/kit/Curves.h"
#include "ui/sound/PlaybackController.h"
#include "ui/themes/ThemedComponents.h"

namespace banners {

void WalletChip::Fields(engine::Visitor& visit) {
    VISIT(_icon, _text);
}

void WalletChip::Show(const WalletGift& gift) {
    _icon->SetSprite(gift.Icon);
    _icon->GetNode().GetOrAdd<ui::ThemedColor>().SetColorKey(gift.IconColorKey);
    _formatter = gift.AmountFormatter;
    SetAmount(gift.StartAmount);
}

void WalletChip::SetAmount(int amount) {
    _amount = amount;
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    _text->SetText(ui::FormatAmount(_formatter, amount, false, texts, GetNode()));
}

void WalletChip::CountTo(int amount, bool isHeard) {
    constexpr float growTime = 0.3f, grown = 1.25f;
    engine::Kill(_counting);
    _counting = CountUp(*this, _amount, amount, [this, isHeard](int step) {
        if (isHeard && step != _amount) ui::Playback().PlaySound(GetNode(), "WidgetCoinsCollect");
        SetAmount(step);
    });
    engine::Node& icon = _icon->GetNode();
    engine::Sequence(icon)
        .Append(engine::Scale(icon, grown, growTime).Ease(ui::DefaultCurve))
        .Append(engine::Scale(icon, 1, growTime).Ease(ui::DefaultCurve));
}

}  // namespace banners
