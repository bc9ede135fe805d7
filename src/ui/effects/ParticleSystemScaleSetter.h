#pragma once

#include "engine/draw/Particles.h"
#include "engine/tween/Tween.h"

#include <optional>
#include <vector>

namespace ui {

/// A straight line through two points: camera size to value. It goes on beyond them.
struct LerpParams {
    void Fields(engine::Visitor& visit);
    float Evaluate(float cameraSize) const;

    float ReferenceCameraSizeA = 5, ReferenceValueA = 1;
    float ReferenceCameraSizeB = 10, ReferenceValueB = 2;
};

/// Particles that fade away all together, some time after their start. Seconds.
struct ParticleFade {
    void Fields(engine::Visitor& visit);

    float WaitBeforeFadeTime = 4.5f;
    float FadeTime = 1;
};

struct ScaledParticles {
    void Fields(engine::Visitor& visit);

    engine::Ref<engine::Particles> System;
    std::optional<LerpParams> Lifetime;
    std::optional<engine::Vec2> PhoneShapeScale, TabletShapeScale;
    std::optional<ParticleFade> Fade;
};

/// Fits particles to the size of the camera that sees them, and plays and stops them together.
class ParticleSystemScaleSetter final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Half the height that the camera sees.
    void Setup(float cameraSize);
    /// Without a restart only those begin that stand still; paused ones go on.
    void PlayParticles(bool withRestart = false);
    void PauseParticles();
    void UnPauseParticles();
    void StopParticles();

private:
    void StartFade(std::size_t index);

    LerpParams _scaleParams;
    std::vector<ScaledParticles> _particleSystems;
    std::vector<engine::Tween> _fades;  // one for each system
};

}  // namespace ui
