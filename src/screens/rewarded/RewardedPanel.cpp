#include "screens/rewarded/RewardedPanel.h"

#include "engine/scene/Template.h"

namespace screens {

namespace {

using CustomPart = engine::Lazy<engine::Template>;

/// Replaces a part of the panel by the template that the reward has for this part, if any.
template <class T>
void Exchange(engine::Ref<T>& part, const CustomPart& custom) {
    if (!custom) return;
    engine::Node& usual = part->GetNode();
    engine::Node& made = engine::Instantiate(*custom.Get(), usual.Parent());
    made.SetIndex(usual.Index());
    engine::Destroy(usual);
    part = made.Get<T>();
}

}  // namespace

void RewardedPanel::Fields(engine::Visitor& visit) {
    VISIT(_title,
        _content,
        _picture,
        _pictureBackground,
        _sprite,
        _counterPlace,
        _counter,
        _description,
        _noAds,
        _adButton,
        _cancelButton);
}

void RewardedPanel::Show(services::RewardedManager& manager, bool isNoAd, bool isTitleEnabled) {
    const services::RewardedItem& item = manager.RewardedItem();
    UseCustomParts(item);
    _title->GetNode().SetActive(isTitleEnabled);
    _title->SetKey(isNoAd ? "noads_title"_text : item.TitleKey);
    _cancelButton->Text().SetKey(isNoAd ? "noads_cancel_button"_text : item.ButtonCancelKey);
    if (isNoAd) {
        ShowNoAds(isTitleEnabled);
    } else {
        ShowOffer(manager);
    }
    _adButton->Show(manager, isNoAd);
    if (auto* special = _specialButton.Get()) special->Show(manager, isNoAd);
}

void RewardedPanel::UseCustomParts(const services::RewardedItem& item) {
    Exchange(_adButton, item.CustomOkAdButton);
    if (!item.IsBottomPopup) Exchange(_cancelButton, item.CustomCancelButton);
    if (!item.SpecialButton) return;
    engine::Node& special = engine::Instantiate(*item.SpecialButton.Get(), &GetNode());
    special.SetIndex(_adButton->GetNode().Index());
    _specialButton = special.Get<RewardedSpecialButtonBase>();
}

void RewardedPanel::ShowOffer(const services::RewardedManager& manager) {
    const services::RewardedItem& item = manager.RewardedItem();
    const bool hasOwnContent = static_cast<bool>(item.CustomContent);
    const bool hasText =
        item.WithDescription || (!item.IsGraphicPopup && !item.DescriptionLocalizationKey.empty());
    _noAds->SetActive(false);
    _picture->SetActive(item.IsGraphicPopup && !hasOwnContent);
    _description->GetNode().SetActive(hasText && !hasOwnContent);
    if (hasOwnContent) {
        engine::Instantiate(*item.CustomContent.Get(), _content.Get());
        return;
    }
    const bool isFree = manager.IsFree() && !item.FreeDescriptionKey.empty();
    _description->SetKey(isFree ? item.FreeDescriptionKey : item.DescriptionLocalizationKey);
    _pictureBackground->SetActive(item.ShowGraphicBackground || (item.WithCounter && !item.IsBottomPopup));
    _sprite->SetSprite(item.Sprite.Get());
    _sprite->SetNativeSize();
    _counterPlace->SetActive(item.WithCounter);
    if (manager.CountRewardsFormatted().empty()) {
        _counter->SetKey("rewarded_rewards_count_mask"_text, {std::to_string(manager.CountRewards())});
    } else {
        _counter->SetText(manager.CountRewardsFormatted());
    }
}

void RewardedPanel::ShowNoAds(bool isTitleEnabled) {
    _picture->SetActive(false);
    // If the panel has a title, the title says already that there is no video.
    _description->GetNode().SetActive(!isTitleEnabled);
    _description->SetKey("noads_title"_text);
}

}  // namespace screens
