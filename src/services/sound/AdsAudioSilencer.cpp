#include "services/sound/AdsAudioSilencer.h"

#include "ui/sound/PlaybackController.h"

namespace services {

void AdsAudioSilencer::Start(platform::IAdsManager& ads) {
    const auto follow = [&ads](auto) {
        constexpr auto reason = ui::MuteReasonType::ShowingAds;
        if (ads.IsInterstitialShown() || ads.IsRewardedShown() || ads.IsCrossPromoShown()) {
            ui::Playback().AddSoundMuteReason(reason);
            ui::Playback().AddMusicMuteReason(reason);
        } else {
            ui::Playback().RemoveSoundMuteReason(reason);
            ui::Playback().RemoveMusicMuteReason(reason);
        }
    };
    ads.InterstitialStateChanged.Add(*this, follow);
    ads.RewardedStateChanged.Add(*this, follow);
    ads.CrossPromoStateChanged.Add(*this, follow);
    SetInitialized();
}

}  // namespace services
