#pragma once

#include "core/container/ProjectContext.h"
#include "engine/scene/Template.h"

#include <functional>
#include <memory>
#include <string>

namespace gallery {

/// The services that every control with a text needs. Galleries start with them instead of the whole game.
class GalleryServices final : public core::ProjectContext {
private:
    void InitContainer(core::ContextBase& services) override;
};

/// Shows the button beside it as if it were pressed.
class GalleryFinger final : public engine::Component {
public:
    void OnStart() override;
};

/// Mirrors its node for languages that are read from right to left, as windows do.
class GalleryMirror final : public engine::Component {
public:
    void OnCreate() override;
};

/// Adds buttons below its node.
class GalleryButtons final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_button); }

    /// The text is also the name of the button's node, for scripts.
    void Add(const std::string& text, std::function<void()> click);

private:
    std::shared_ptr<const engine::Template> _button;
};

void ShowNextTheme();

/// Lets the button beside it change the theme.
class GalleryThemeSwitch final : public engine::Component {
public:
    void OnCreate() override;
};

}  // namespace gallery
