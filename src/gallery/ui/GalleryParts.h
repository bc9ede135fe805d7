#pragma once

#include "core/container/ProjectContext.h"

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

/// Lets the button beside it change the theme.
class GalleryThemeSwitch final : public engine::Component {
public:
    void OnCreate() override;
};

}  // namespace gallery
