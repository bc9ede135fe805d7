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

void ParticleSystemScaleSetter::StartFade(std::size_t index) {
    const ScaledParticles& row = _particleSystems[index];
    if (!row.Fade) return;
    _fades.resize(_particleSystems.size());
    engine::Kill(_fades[index]);
    row.System->Alpha = 1;
    _fades[index] = engine::To(*row.System, &engine::Particles::Alpha, 0.0f, row.Fade->FadeTime)
                        .Delay(row.Fade->WaitBeforeFadeTime);
}

void ParticleSystemScaleSetter::PlayParticles(bool withRestart) {
    for (std::size_t i = 0; i < _particleSystems.size(); ++i) {
        engine::Particles& system = *_particleSystems[i].System;
        if (withRestart) {
            system.Stop();
            system.Clear();
        }
        if (system.Playing()) continue;
        system.Play();
        if (!withRestart && i < _fades.size() && _fades[i].Active()) {
            _fades[i].Play();
        } else {
            StartFade(i);
        }
    }
}

void ParticleSystemScaleSetter::PauseParticles() {
    for (const ScaledParticles& row : _particleSystems) row.System->Pause();
    for (engine::Tween& fade : _fades) fade.Pause();
}

void ParticleSystemScaleSetter::UnPauseParticles() {
    for (const ScaledParticles& row : _particleSystems) {
        if (row.System->Paused()) row.System->Play();
    }
    for (engine::Tween& fade : _fades) fade.Play();
}

void ParticleSystemScaleSetter::StopParticles() {
    for (const ScaledParticles& row : _particleSystems) {
        row.System->Stop();
        row.System->Clear();
    }
    for (const engine::Tween& fade : _fades) engine::Kill(fade);
}

}  // namespace ui
