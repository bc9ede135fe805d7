#pragma once

#include "events/postcard/PostcardScreen.h"
#include "gallery/events/LevelBubble.h"
#include "gallery/events/SampleEvent.h"
#include "ui/windows/WindowsManager.h"

#include <optional>
#include <vector>

namespace gallery {

/// Postcards on made-up progress, without a server. Playing a level wins it:
///   ./play --open postcard_gallery
class PostcardGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    void Open(events::postcard::PostcardNews news);
    void Win(const events::postcard::CellPlace& level);

    engine::Ref<ui::WindowsManager> _windows;
    engine::Ref<LevelBubble> _preview;
    std::vector<int> _cards;  // the number of levels on each postcard
    std::vector<int> _won;  // the won levels of the current postcard, from 1; earlier postcards are complete
    // The solved share of each level of the current postcard.
    std::vector<float> _progress;
    int _current = 0;

    events::postcard::PostcardState _state;
    std::optional<SampleEvent> _event;
};

}  // namespace gallery
