#pragma once

#include "core/container/ProjectContext.h"
#include "events/core/gallery/SampleEvent.h"
#include "events/postcard/PostcardScreen.h"
#include "ui/windows/WindowsManager.h"

#include <optional>
#include <vector>

namespace events::postcard {

/// Postcards on made-up progress, without a server. Playing a level wins it:
///   ./play --open postcard_gallery
class PostcardGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    void Open(PostcardNews news);
    void Win(const CellPlace& level);

    engine::Ref<ui::WindowsManager> _windows;
    std::vector<int> _cards;       // how many levels each has
    std::vector<int> _won;         // on the current one, from 1; those on earlier ones all are
    std::vector<float> _progress;  // of the levels of the current one
    int _current = 0;

    PostcardState _state;
    std::optional<SampleEvent> _event;
};

}  // namespace events::postcard
