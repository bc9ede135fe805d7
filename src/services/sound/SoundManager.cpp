#include "services/sound/SoundManager.h"

#include "core/container/ProjectContext.h"
#include "services/overlay/InputLocker.h"
#include "ui/sound/PlaybackController.h"

#include <utility>

namespace services {

void SoundManager::Play(SoundType sound) {
    ui::Playback().PlaySound(sound);
}

void SoundManager::PlayButtonClick(std::function<void()> onFinished) {
    ui::Playback().PlaySound(SoundType::button_click, {.OnPlaySoundFinished = std::move(onFinished)});
}

void SoundManager::StopAllSounds() {
    ui::Playback().StopAllSounds();
}

bool SoundManager::SoundMute() const {
    return ui::Playback().SoundMute();
}

void SoundManager::AddSoundMuteReason(MuteReasonType reason) {
    ui::Playback().AddSoundMuteReason(reason);
}

void SoundManager::RemoveSoundMuteReason(MuteReasonType reason) {
    ui::Playback().RemoveSoundMuteReason(reason);
}

void SoundManager::AddMusicMuteReason(MuteReasonType reason) {
    ui::Playback().AddMusicMuteReason(reason);
}

void SoundManager::RemoveMusicMuteReason(MuteReasonType reason) {
    ui::Playback().RemoveMusicMuteReason(reason);
}

void LockedClick(const engine::Tracked& owner, std::string_view placement, std::function<void()> action) {
    if (InputLocker::IsLocked()) return;  // another finger, or the back key, was first
    auto finish = [lock = InputLocker::Lock(placement),
                      action = engine::Guard(owner, std::move(action))]() mutable {
        lock.Unlock();
        action();
    };
    if (auto* sounds = core::ProjectContext::TryGetInstance<SoundManager>()) {
        sounds->PlayButtonClick(std::move(finish));
    } else {
        finish();
    }
}

}  // namespace services
