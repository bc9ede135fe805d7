#pragma once

#include "engine/draw/Particles.h"
#include "engine/tween/Tween.h"

#include <optional>
#include <vector>

namespace ui {

/// A value that depends on the camera's size. Two sizes and their values define a straight line, which also
/// goes on beyond them.
struct LerpParams {
    void Fields(engine::Visitor& visit);
    float Evaluate(float cameraSize) const;

    float ReferenceCameraSizeA = 5, ReferenceValueA = 1;
    float ReferenceCameraSizeB = 10, ReferenceValueB = 2;
};

/// Lets all particles of a system fade out together, some time after the system has started. Times are in
/// seconds.
struct ParticleFade {
    void Fields(engine::Visitor& visit);

    float WaitBeforeFadeTime = 4.5f;
    float FadeTime = 1;
};

struct ScaledParticles {
    void Fields(engine::Visitor& visit);
    void StartFade();

    engine::Ref<engine::Particles> System;  // without those below it, which need their own entries
    std::optional<LerpParams> Lifetime;
    std::optional<engine::Vec2> PhoneShapeScale, TabletShapeScale;
    std::optional<ParticleFade> Fade;
    engine::Tween Fading;
};

/// Scales particle systems for the camera that films them, and starts and stops them together.
class ParticleSystemScaleSetter final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// The camera's size is half the height that it films.
    void Setup(float cameraSize);
    /// Starts all particle systems. Without `withRestart`, systems that already run aren't changed, and
    /// paused ones continue.
    void PlayParticles(bool withRestart = false);
    void PauseParticles();
    void UnPauseParticles();
    void StopParticles();

    void OnEnable() override;

private:
    LerpParams _scaleParams;
    std::vector<ScaledParticles> _particleSystems;
};

}  // namespace ui
