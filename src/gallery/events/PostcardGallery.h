#pragma once

#include "core/container/ProjectContext.h"
#include "events/postcard/PostcardScreen.h"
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
    std::vector<int> _cards;       // how many levels each has
    std::vector<int> _won;         // on the current one, from 1; those on earlier ones all are
    std::vector<float> _progress;  // of the levels of the current one
    int _current = 0;

    events::postcard::PostcardState _state;
    std::optional<SampleEvent> _event;
};

}  // namespace gallery
