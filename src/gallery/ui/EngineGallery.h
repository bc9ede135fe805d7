#pragma once

#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/sound/Voice.h"

#include <vector>

namespace gallery {

/// Leafs through pages that show what the engine can do, and moves what only code can set in motion:
/// a picture from another camera and a sound.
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

/// Colours a graphic from top to bottom.
class GalleryGradient final : public engine::MeshEffect {
public:
    void Fields(engine::Visitor& visit);
    void Modify(engine::MeshBuilder& mesh) override;

private:
    engine::Color _top, _bottom;
};

}  // namespace gallery
