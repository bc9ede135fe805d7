#include "services/sound/AdsAudioSilencer.h"

#include "services/sound/SoundManager.h"

namespace services {

using platform::AdState;
using platform::CrossPromoState;

void AdsAudioSilencer::Start(platform::IAdsManager& ads, SoundManager& sounds) {
    _ads = &ads;
    _sounds = &sounds;
    const auto follow = [this](AdState state) {
        Follow(state == AdState::showing || state == AdState::shown, state == AdState::closed);
    };
    _ads->InterstitialStateChanged.Add(*this, follow);
    _ads->RewardedStateChanged.Add(*this, follow);
    _ads->CrossPromoStateChanged.Add(*this, [this](CrossPromoState state) {
        Follow(state == CrossPromoState::showing || state == CrossPromoState::shown,
            state == CrossPromoState::closed);
    });
    SetInitialized();
}

void AdsAudioSilencer::Follow(bool opens, bool closes) {
    const bool isAnyShown =
        _ads->IsInterstitialShown() || _ads->IsRewardedShown() || _ads->IsCrossPromoShown();
    if (opens && isAnyShown && !_isSilenced) {
        _isSilenced = true;
        _sounds->AddSoundMuteReason(MuteReasonType::ShowingAds);
        _sounds->AddMusicMuteReason(MuteReasonType::ShowingAds);
    } else if (closes && !isAnyShown && _isSilenced) {
        _isSilenced = false;
        _sounds->RemoveSoundMuteReason(MuteReasonType::ShowingAds);
        _sounds->RemoveMusicMuteReason(MuteReasonType::ShowingAds);
    }
}

}  // namespace services
