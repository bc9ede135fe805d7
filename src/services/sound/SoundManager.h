#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Ref.h"

#include <functional>
#include <string_view>

namespace services {

/// The game's own sounds. Their names are the ids in `assets/sounds/game.xml`.
enum class SoundType { button_click, win, arrow_click, arrow_wrong, grid_toggle, hint, second_chance };
engine::AsWritten Names(SoundType);

/// Why the game is silent. Sounds come back when the last reason is gone.
enum class MuteReasonType { NotAvailable, DisabledInSettings, ShowingAds };
engine::AsWritten Names(MuteReasonType);

/// The game's sounds, and the reasons for silence.
///   core::ProjectContext::GetInstance<SoundManager>()->PlayButtonClick();
class SoundManager final : public engine::Tracked {
public:
    void Play(SoundType sound);
    void PlayButtonClick() { Play(SoundType::button_click); }
    /// The callback runs when the click has ended, also while the game is silent. See `LockedClick`.
    void PlayButtonClick(std::function<void()> onFinished);
    void PlayWin() { Play(SoundType::win); }
    void PlayArrowClick() { Play(SoundType::arrow_click); }
    void PlayArrowWrong() { Play(SoundType::arrow_wrong); }
    void PlayGridToggle() { Play(SoundType::grid_toggle); }
    void PlayHintUsed() { Play(SoundType::hint); }
    void PlaySecondChance() { Play(SoundType::second_chance); }
    void StopAllSounds();

    bool SoundMute() const;
    void AddSoundMuteReason(MuteReasonType reason);
    void RemoveSoundMuteReason(MuteReasonType reason);
    void AddMusicMuteReason(MuteReasonType reason);
    void RemoveMusicMuteReason(MuteReasonType reason);
};

/// For presses that lead out of their screen: touches are locked, the click is heard to its end, then the
/// action runs, unless the owner is gone. Of two such presses at once the first one counts. Other presses
/// just play the click.
///   services::LockedClick(*this, Constants::ScreenId::GameScreen, [this] { LeaveLevel(); });
void LockedClick(const engine::Tracked& owner, std::string_view placement, std::function<void()> action);

}  // namespace services
