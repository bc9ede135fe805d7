#pragma once

#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/sound/Voice.h"

#include <vector>

namespace engine {

/// Leafs through pages that show what the engine can do, and moves what only code can set in motion:
/// a picture from another camera and a sound.
class EngineGallery final : public Component {
public:
    void Fields(Visitor& visit);

    void OnCreate() override;
    void Show(std::size_t page);

private:
    void FilmCross();

    std::vector<Ref<Node>> _pages;
    std::vector<Ref<Button>> _buttons;  // one for each page
    Ref<TextureImage> _film;
    Ref<Button> _soundButton;
    Ref<Voice> _voice;
};

/// Colours a graphic from top to bottom.
class GalleryGradient final : public MeshEffect {
public:
    void Fields(Visitor& visit);
    void Modify(MeshBuilder& mesh) override;

private:
    engine::Color _top, _bottom;
};

}  // namespace engine
