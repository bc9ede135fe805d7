#include "services/sound/AdsAudioSilencer.h"

#include "engine/tween/Tween.h"
#include "ui/sound/PlaybackController.h"

namespace services {

void AdsAudioSilencer::Start(platform::IAdsManager& ads) {
    _ads = &ads;
    const auto follow = [this](auto state) {
        using State = decltype(state);
        // The button's click ends first, and of an ad that doesn't come after all nothing is heard. Some
        // begin to play before they say that they are there.
        constexpr float untilHeard = 0.5f;
        if (state == State::showing) {
            engine::After(*this, untilHeard, [this] { Follow(); }).Unscaled();
        } else if (state == State::shown || state == State::closed) {
            Follow();
        }
    };
    _ads->InterstitialStateChanged.Add(*this, follow);
    _ads->RewardedStateChanged.Add(*this, follow);
    _ads->CrossPromoStateChanged.Add(*this, follow);
    SetInitialized();
}

void AdsAudioSilencer::Follow() {
    const bool isAnyShown =
        _ads->IsInterstitialShown() || _ads->IsRewardedShown() || _ads->IsCrossPromoShown();
    constexpr auto reason = ui::MuteReasonType::ShowingAds;
    if (isAnyShown) {
        ui::Playback().AddSoundMuteReason(reason);
        ui::Playback().AddMusicMuteReason(reason);
    } else {
        ui::Playback().RemoveSoundMuteReason(reason);
        ui::Playback().RemoveMusicMuteReason(reason);
    }
}

}  // namespace services
