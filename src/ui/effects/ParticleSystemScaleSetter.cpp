#include "ui/effects/ParticleSystemScaleSetter.h"

#include "core/runtime/ScreenUtils.h"

namespace ui {

void LerpParams::Fields(engine::Visitor& visit) {
    VISIT(ReferenceCameraSizeA, ReferenceValueA, ReferenceCameraSizeB, ReferenceValueB);
}

float LerpParams::Evaluate(float cameraSize) const {
    const float share = (cameraSize - ReferenceCameraSizeA) / (ReferenceCameraSizeB - ReferenceCameraSizeA);
    return engine::Lerp(ReferenceValueA, ReferenceValueB, share);
}

void ParticleFade::Fields(engine::Visitor& visit) {
    VISIT(WaitBeforeFadeTime, FadeTime);
}

void ScaledParticles::Fields(engine::Visitor& visit) {
    VISIT(System, Lifetime, PhoneShapeScale, TabletShapeScale, Fade);
}

void ParticleSystemScaleSetter::Fields(engine::Visitor& visit) {
    VISIT(_scaleParams, _particleSystems);
}

// The speed and gravity of particles are in units of the scaled node, so they change with its scale.
void ParticleSystemScaleSetter::Setup(float cameraSize) {
    const float scale = _scaleParams.Evaluate(cameraSize);
    GetNode().Scale = {scale, scale};
    for (const ScaledParticles& row : _particleSystems) {
        if (row.Lifetime) {
            const float lifetime = row.Lifetime->Evaluate(cameraSize);
            row.System->Lifetime = {lifetime, lifetime};
        }
        const auto& shape = core::ScreenUtils::IsTablet() ? row.TabletShapeScale : row.PhoneShapeScale;
        if (shape) row.System->ShapeScale = *shape;
    }
}

void ScaledParticles::StartFade() {
    if (!Fade) return;
    engine::Kill(Fading);
    System->Alpha = 1;
    Fading =
        engine::To(*System, &engine::Particles::Alpha, 0.0f, Fade->FadeTime).Delay(Fade->WaitBeforeFadeTime);
}

// Particles that start by themselves must be visible, also when they are shown a second time.
void ParticleSystemScaleSetter::OnEnable() {
    for (ScaledParticles& row : _particleSystems) row.StartFade();
}

void ParticleSystemScaleSetter::PlayParticles(bool withRestart) {
    for (ScaledParticles& row : _particleSystems) {
        if (withRestart) {
            row.System->Stop();
            row.System->Clear();
        }
        if (row.System->Playing()) continue;
        const bool goesOn = row.System->Paused();
        row.System->Play(false);
        if (goesOn) {
            row.Fading.Play();
        } else {
            row.StartFade();
        }
    }
}

void ParticleSystemScaleSetter::PauseParticles() {
    for (ScaledParticles& row : _particleSystems) {
        row.System->Pause();
        row.Fading.Pause();
    }
}

void ParticleSystemScaleSetter::UnPauseParticles() {
    for (ScaledParticles& row : _particleSystems) {
        if (!row.System->Paused()) continue;
        row.System->Play(false);
        row.Fading.Play();
    }
}

void ParticleSystemScaleSetter::StopParticles() {
    for (const ScaledParticles& row : _particleSystems) {
        row.System->Stop();
        row.System->Clear();
        engine::Kill(row.Fading);
    }
}

}  // namespace ui
