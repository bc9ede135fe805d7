#pragma once

#include "core/container/ProjectContext.h"

namespace gameplay {

enum class BoardSound { ArrowClick, ArrowWrong, GridToggle, Hint, Win };
enum class BoardHaptic { ArrowClick, Failure };

/// What a player hears and feels of the board. The game binds one in the service container.
class IBoardEffects {
public:
    virtual ~IBoardEffects() = default;
    virtual void Play(BoardSound sound) = 0;
    virtual void Play(BoardHaptic haptic) = 0;
};

/// Nothing happens where nobody listens.
template <class T>
void PlayEffect(T effect) {
    if (auto* effects = core::ProjectContext::TryGetInstance<IBoardEffects>()) effects->Play(effect);
}

}  // namespace gameplay
