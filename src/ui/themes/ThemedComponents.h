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

/// The base of components that take a value from the theme. They take it when they are switched on, and after
/// each change of the theme. A value that code sets meanwhile stays until the theme changes. If the theme has
/// no value for a key, the value is applied as soon as a package brings it.
class ThemedComponent : public engine::Component, public core::IFollowsFeatureScope {
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnFeatureScope() override { Renew(); }

protected:
    /// Applies the theme's value. Returns false if the theme has no such key.
    virtual bool OnApply() = 0;
    /// Applies the theme's value again, even if the theme is the same.
    void Renew();

private:
    void Apply();

    int _theme = -1;  // the theme that was applied last; -1: there was none, or it didn't have the key
};

/// Gives a graphic the theme's color for a key:
///   <Image/><ThemedColor colorKey="card"/>
class ThemedColor final : public ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

    void SetColorKey(engine::ColorKey key);

protected:
    bool OnApply() override;

private:
    engine::ColorKey _colorKey;
    engine::Ref<engine::Graphic> _graphic;  // null: the graphic on this node, or the first one below it
    bool _useAlpha = true;                  // false: the graphic keeps its own alpha
};

/// Sets further colors of the component beside it, by their names in templates:
///   <UIGradientImageEffect/>
///   <ThemedColorPropertyList target="UIGradientImageEffect">
///     <properties><item name="imageColor1" colorKey="honey"/></properties></ThemedColorPropertyList>
/// The names for a plain button are "normal", "pressed" and "disabled".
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

/// Gives an image the theme's picture for a key.
class ThemedSprite final : public ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    SpriteKey _spriteKey;
    engine::Ref<engine::Image> _image;  // null: the image on this node, or the first one below it
    bool _usePPU = false;               // the theme also sets the size of the picture's borders
    bool _isSetNativeSize = false;
};

/// Gives the particles beside it colors of the theme. Each new particle gets one of them.
class ThemedParticles final : public ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    std::vector<engine::ColorKey> _colorKeys;  // a key that is listed twice is used twice as often
};

/// Switches another node, or one of its components, on or off by the theme's value for a key.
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

/// Gives theme colors to graphics that have no component for it, for example graphics made by code. Each gets
/// its color at once and after each change of the theme. If the theme doesn't have a key, the graphic stays
/// as it is until a feature brings the key.
///   _themed.AddGraphic(*caption, "text-3");
class ThemedVirtualComponent final : public engine::Tracked {
public:
    ThemedVirtualComponent();

    void AddGraphic(engine::Graphic& graphic, engine::ColorKey colorKey, bool useAlpha = true);
    void AddImage(engine::Image& image, std::string spriteKey, bool usePPU = false);
    /// The graphic doesn't follow the theme any more. It keeps its present look.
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
