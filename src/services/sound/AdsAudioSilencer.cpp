#include "services/sound/AdsAudioSilencer.h"

#include "engine/tween/Tween.h"
#include "services/sound/SoundManager.h"

#include <utility>

namespace services {

void AdsAudioSilencer::Start(platform::IAdsManager& ads, SoundManager& sounds) {
    _ads = &ads;
    _sounds = &sounds;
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
    if (std::exchange(_isSilenced, isAnyShown) == isAnyShown) return;
    if (isAnyShown) {
        _sounds->AddSoundMuteReason(MuteReasonType::ShowingAds);
        _sounds->AddMusicMuteReason(MuteReasonType::ShowingAds);
    } else {
        _sounds->RemoveSoundMuteReason(MuteReasonType::ShowingAds);
        _sounds->RemoveMusicMuteReason(MuteReasonType::ShowingAds);
    }
}

}  // namespace services
