#include "banners/wallets/GiftBadge.h"

#include "banners/wallets/Counting.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/tween/Targets.h"
#include "ui/kit/AmountFormatter.h"
#include "ui/kit/Curves.h"
#include "ui/themes/ThemedComponents.h"

#include <utility>

namespace banners {

namespace {

// Times of the badge's animations, in seconds. `SmallScale` and `Swollen` are sizes, as shares of the usual
// size.
constexpr float FadeTime = 0.1f, BadgeGrowTime = 0.3f, SmallScale = 0.5f;
constexpr float OfferDelay = 0.6f, OfferTime = 0.3f;
constexpr float DoubleDelay = 0.2f, SwellTime = 0.75f, SwellStays = 0.2f, SwellBack = 0.2f, Swollen = 1.15f;
constexpr engine::Curve OfferCurve{0.25f, 0.1f, 0.64f, 1.59f};

}  // namespace

void GiftBadge::Fields(engine::Visitor& visit) {
    VISIT(_icon, _text, _offer, _ad, _spinner, _press);
}

void GiftBadge::OnCreate() {
    _press->OnClick.Add(*this, [this] { Clicked.Raise(); });
}

void GiftBadge::Show(const WalletGift& gift, bool isVideoOffered) {
    _icon->SetSprite(gift.Icon);
    _icon->GetNode().GetOrAdd<ui::ThemedColor>().SetColorKey(gift.IconColorKey);
    _formatter = gift.AmountFormatter;
    ShowAmount(gift.Amount);
    _offer->GetNode().SetActive(isVideoOffered);
    _press->SetInteractable(isVideoOffered);
}

void GiftBadge::ShowAmount(int amount) {
    _amount = amount;
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    _text->SetText(ui::FormatAmount(_formatter, amount, true, texts, GetNode()));
}

void GiftBadge::Appear(float delay) {
    engine::Node& node = GetNode();
    auto& group = node.GetOrAdd<engine::CanvasGroup>();
    engine::Fade(group, 1, FadeTime).From(0).Delay(delay).Ease(ui::DefaultCurve);
    engine::Scale(node, 1, BadgeGrowTime)
        .From(engine::Vec2{SmallScale, SmallScale})
        .Delay(delay)
        .Ease(ui::Pop);
    engine::Node& offer = _offer->GetNode();
    _offerFade = engine::Fade(*_offer, 1, OfferTime).From(0).Delay(delay + OfferDelay).Ease(ui::DefaultCurve);
    engine::Scale(offer, 1, OfferTime)
        .From(engine::Vec2{SmallScale, SmallScale})
        .Delay(delay + OfferDelay)
        .Ease(OfferCurve);
}

void GiftBadge::HideOffer() {
    _press->SetInteractable(false);
    engine::Kill(_offerFade);  // the offer may not have appeared yet
    engine::Fade(*_offer, 0, OfferTime).Ease(ui::DefaultCurve);
}

void GiftBadge::SetIsWaiting(bool isWaiting) {
    _ad->SetActive(!isWaiting);
    _spinner->SetActive(isWaiting);
}

void GiftBadge::Double(ui::Callback onComplete) {
    HideOffer();
    const auto show = [this](int amount) { ShowAmount(amount); };
    engine::Sequence(*this)
        .Wait(DoubleDelay)
        .Append(engine::Scale(GetNode(), Swollen, SwellTime).Ease(ui::DefaultCurve))
        .Join(CountUp(*this, _amount, 2 * _amount, show))
        .Wait(SwellStays)
        .Append(engine::Scale(GetNode(), 1, SwellBack).Ease(ui::DefaultCurve))
        .OnComplete(std::move(onComplete));
}

}  // namespace banners
