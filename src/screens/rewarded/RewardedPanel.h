#pragma once

#include "engine/draw/Image.h"
#include "screens/rewarded/RewardedAdButton.h"
#include "screens/rewarded/RewardedSpecialButtonBase.h"

namespace screens {

/// The panel of a popup that offers a reward for a video. It shows the reward, or says that there is no
/// video.
class RewardedPanel final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(services::RewardedManager& manager, bool isNoAd, bool isTitleEnabled);

    // These functions may only be called after `Show`.
    RewardedAdButton& AdButton() const { return *_adButton; }
    ui::QuellAnimatedButton& CancelButton() const { return *_cancelButton; }
    // The special button of the reward. Null for most rewards.
    RewardedSpecialButtonBase* SpecialButton() const { return _specialButton.Get(); }

private:
    void UseCustomParts(const services::RewardedItem& item);
    void ShowOffer(const services::RewardedManager& manager);
    void ShowNoAds(bool isTitleEnabled);

    engine::Ref<core::LocalizedSdfTextField> _title;
    // Contains the reward's picture and text, but not the title and the buttons.
    engine::Ref<engine::Node> _content;
    engine::Ref<engine::Node> _picture, _pictureBackground, _counterPlace;
    engine::Ref<engine::Image> _sprite;
    engine::Ref<core::LocalizedSdfTextField> _counter, _description;
    engine::Ref<engine::Node> _noAds;
    engine::Ref<RewardedAdButton> _adButton;
    engine::Ref<ui::QuellAnimatedButton> _cancelButton;
    engine::Ref<RewardedSpecialButtonBase> _specialButton;
};

}  // namespace screens
