#pragma once

#include "gameplay/modes/IBoardEffects.h"

namespace services {

class HapticController;
class SoundManager;

/// Lets the player hear and feel the board.
class BoardEffects final : public gameplay::IBoardEffects {
public:
    BoardEffects(SoundManager& sounds, HapticController& haptics) : _sounds(sounds), _haptics(haptics) {}

    void Play(gameplay::BoardSound sound) override;
    void Play(gameplay::BoardHaptic haptic) override;

private:
    SoundManager& _sounds;
    HapticController& _haptics;
};

}  // namespace services
