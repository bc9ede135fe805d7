#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"

#include <string>
#include <vector>

namespace ui {

/// Takes something from the theme: when it is switched on and after each change of theme since. What code did
/// to its target meanwhile stays while the theme stays. What nobody had comes as soon as a package brings it.
class ThemedComponent : public engine::Component, public core::IFollowsFeatureScope {
public:
    void SetKey(std::string key);

    void OnEnable() override;
    void OnDisable() override;
    void OnFeatureScope() override;

protected:
    /// False: the theme has no such key.
    virtual bool OnApply() = 0;

    std::string _key;

private:
    void Apply();

    void Renew();

    int _theme = -1;  // the one that was applied last; -1: none, or it lacked the key
};

/// Gives a graphic the color of a key:
///   <Image/><ThemedColor colorKey="card"/>
class ThemedColor final : public ThemedComponent {
public:
    static void Fields(ThemedColor& self, engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    engine::Ref<engine::Graphic> _graphic;  // none: the one on this node, or the first below it
    bool _useAlpha = true;                  // off: the graphic stays as transparent as it is
};

/// Gives an image the picture of a key.
class ThemedSprite final : public ThemedComponent {
public:
    static void Fields(ThemedSprite& self, engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    engine::Ref<engine::Image> _image;  // none: the one on this node, or the first below it
    bool _usePPU = false;               // slices of the size that the theme wants
};

/// Gives the particles beside it colors of the theme. Each new particle takes one of them.
class ThemedParticles final : public ThemedComponent {
public:
    static void Fields(ThemedParticles& self, engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    std::vector<std::string> _colorKeys;  // one that stands here twice is taken twice as often
};

/// Switches another node on or off, as the key says.
class ThemedState final : public ThemedComponent {
public:
    static void Fields(ThemedState& self, engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    engine::Ref<engine::Node> _object;
};

}  // namespace ui
