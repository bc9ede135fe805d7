#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "ui/themes/ThemesCatalog.h"

#include <functional>
#include <string>
#include <vector>

namespace ui {

/// Takes something from the theme: when it is switched on and after each change of theme since. What code did
/// to its target meanwhile stays while the theme stays. What nobody had comes as soon as a package brings it.
class ThemedComponent : public engine::Component, public core::IFollowsFeatureScope {
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnFeatureScope() override { Renew(); }

protected:
    /// False: the theme has no such key.
    virtual bool OnApply() = 0;
    /// Though the theme stays.
    void Renew();

private:
    void Apply();

    int _theme = -1;  // the one that was applied last; -1: none, or it lacked the key
};

/// Gives a graphic the color of a key:
///   <Image/><ThemedColor colorKey="card"/>
class ThemedColor final : public ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

    void SetColorKey(engine::ColorKey key);

protected:
    bool OnApply() override;

private:
    engine::ColorKey _colorKey;
    engine::Ref<engine::Graphic> _graphic;  // none: the one on this node, or the first below it
    bool _useAlpha = true;                  // off: the graphic stays as transparent as it is
};

/// Gives further colors of a component beside it, by the names that templates know:
///   <UIGradientImageEffect/>
///   <ThemedColorPropertyList target="UIGradientImageEffect">
///     <properties><item name="imageColor1" colorKey="honey"/></properties></ThemedColorPropertyList>
/// For a plain button these are "normal", "pressed" and "disabled".
class ThemedColorPropertyList final : public ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    struct ThemedColorProperty {
        void Fields(engine::Visitor& visit);

        std::string Name;
        engine::ColorKey ColorKey;
        bool UseAlpha = true;
    };

    engine::ClassKey _target;
    std::vector<ThemedColorProperty> _properties;
};

/// Gives an image the picture of a key.
class ThemedSprite final : public ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    SpriteKey _spriteKey;
    engine::Ref<engine::Image> _image;  // none: the one on this node, or the first below it
    bool _usePPU = false;               // slices of the size that the theme wants
    bool _isSetNativeSize = false;
};

/// Gives the particles beside it colors of the theme. Each new particle takes one of them.
class ThemedParticles final : public ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    std::vector<engine::ColorKey> _colorKeys;  // one that stands here twice is taken twice as often
};

/// Switches another node on or off, as the key says, or only one of its components.
class ThemedState final : public ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    StateKey _stateKey;
    engine::Ref<engine::Node> _object;
    engine::ClassKey _component;  // none: the whole node
};

/// Lets the theme paint what carries no component for it, such as things made by code. Each is painted at
/// once and after each change, while both live. What the theme lacks stays as it is until somebody brings it.
///   _themed.AddGraphic(*caption, "text-3");
class ThemedVirtualComponent final : public engine::Tracked {
public:
    ThemedVirtualComponent();

    void AddGraphic(engine::Graphic& graphic, engine::ColorKey colorKey, bool useAlpha = true);
    void AddImage(engine::Image& image, std::string spriteKey, bool usePPU = false);
    /// From now on it keeps the look that it has.
    void Remove(const engine::Graphic& graphic);

private:
    struct Element {
        engine::Ref<engine::Graphic> Graphic;
        std::function<void()> Paint;
    };
    void Add(engine::Graphic& graphic, std::function<void()> paint);
    void ApplyTheme();

    std::vector<Element> _elements;
};

}  // namespace ui
