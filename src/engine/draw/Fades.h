#pragma once

#include "engine/draw/Graphic.h"

#include <vector>

namespace engine {

/// Tints on their way. They move with the tweens; a new fade of a graphic replaces the one before.
class TintFades {
public:
    void Start(Graphic& graphic, Color target, float seconds, bool isUnscaled);
    void Advance();
    bool IsIdle() const { return _fades.empty(); }

private:
    struct Fade {
        Ref<engine::Graphic> Graphic;
        Color From, To;
        float Seconds;
        float Passed;
        bool IsUnscaled;
    };
    std::vector<Fade> _fades;
};

}  // namespace engine
