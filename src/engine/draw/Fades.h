#pragma once

#include "engine/draw/Graphic.h"

#include <vector>

namespace engine {

/// Graphics whose tints are fading. They change together with the tweens. A new fade of a graphic replaces
/// its old one.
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
