#include "screens/rewarded/RewardedSpecialButtonSample.h"

#include "engine/base/Format.h"
#include "ui/sound/PlaybackController.h"

namespace screens {

void RewardedSpecialButtonSample::Show(services::RewardedManager& manager, bool) {
    const services::RewardedItem& item = manager.RewardedItem();
    auto& button = *Get<ui::QuellAnimatedButton>();
    button.Text().SetText(engine::Format("Price: {0} for {1}", item.SpecialPrice, item.SpecialCountReward));
    button.OnClick.Add(*this, [this, &manager] {
        ui::Playback().PlaySound(ui::SoundType::button_click);
        manager.SendAnalyticsPopupAction(services::AnalyticsAction::custom_button);
        RewardedAccepted.Raise();
    });
}

}  // namespace screens
