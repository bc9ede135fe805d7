#include "services/sound/AdsAudioSilencer.h"

#include "engine/tween/Tween.h"
#include "ui/sound/PlaybackController.h"

namespace services {

namespace {

/// Mutes the game while an ad is showing. May be called again in the same state.
void Follow(const platform::IAdsManager& ads) {
    constexpr auto reason = ui::MuteReasonType::ShowingAds;
    if (ads.IsInterstitialShown() || ads.IsRewardedShown() || ads.IsCrossPromoShown()) {
        ui::Playback().AddSoundMuteReason(reason);
        ui::Playback().AddMusicMuteReason(reason);
    } else {
        ui::Playback().RemoveSoundMuteReason(reason);
        ui::Playback().RemoveMusicMuteReason(reason);
    }
}

}  // namespace

void AdsAudioSilencer::Start(platform::IAdsManager& ads) {
    const auto follow = [this, &ads](auto state) {
        using State = decltype(state);
        // The game falls silent half a second after an ad was requested, so that the button's click is heard
        // to its end. It doesn't wait until the ad has opened, because some ads play sounds before they
        // report that.
        constexpr float untilHeard = 0.5f;
        if (state == State::showing) {
            engine::After(*this, untilHeard, [&ads] { Follow(ads); }).Unscaled();
        } else if (state == State::shown || state == State::closed) {
            Follow(ads);
        }
    };
    ads.InterstitialStateChanged.Add(*this, follow);
    ads.RewardedStateChanged.Add(*this, follow);
    ads.CrossPromoStateChanged.Add(*this, follow);
    SetInitialized();
}

}  // namespace services
