#pragma once

#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/sound/Voice.h"

#include <vector>

namespace gallery {

/// Shows what the engine can do, on several pages. It also starts the things that only code can move: a
/// picture from another camera and a sound.
class EngineGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void Show(std::size_t page);

private:
    void FilmCross();

    std::vector<engine::Ref<engine::Node>> _pages;
    std::vector<engine::Ref<engine::Button>> _buttons;  // one for each page
    engine::Ref<engine::TextureImage> _film;
    engine::Ref<engine::Button> _soundButton;
    engine::Ref<engine::Voice> _voice;
};

/// Colors a graphic with a gradient from top to bottom.
class GalleryGradient final : public engine::MeshEffect {
public:
    void Fields(engine::Visitor& visit);
    void Modify(engine::MeshBuilder& mesh) override;

private:
    engine::Color _top, _bottom;
};

}  // namespace gallery
