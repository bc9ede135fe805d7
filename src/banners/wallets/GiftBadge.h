#pragma once

#include "banners/wallets/WalletGift.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"
#include "ui/kit/PressableButton.h"
#include "ui/windows/WindowContract.h"

namespace banners {

/// A large gift with its amount. A mark says that a video doubles it.
class GiftBadge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const WalletGift& gift, bool isVideoOffered);
    void Appear(float delay);
    /// Counts up to twice the amount, while the badge grows.
    void Double(ui::Callback onComplete);
    void HideOffer();
    /// Shows a spinner while the game waits for the video, which may take long to load.
    void SetIsWaiting(bool isWaiting);
    const engine::Image& Icon() const { return *_icon; }

    engine::Event<> Clicked;

    void OnCreate() override;

private:
    void ShowAmount(int amount);

    engine::Ref<engine::Image> _icon;
    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<engine::CanvasGroup> _offer;
    engine::Ref<engine::Node> _ad, _spinner;  // the offer contains either the sign for a video or the spinner
    engine::Ref<ui::PressableButton> _press;
    engine::Tween _offerFade;
    ui::IAmountFormatter _formatter;
    int _amount = 0;
};

}  // namespace banners
