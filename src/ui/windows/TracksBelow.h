#pragma once

#include "engine/draw/Image.h"

#include <vector>

namespace ui {

/// On a page's cards: only tracks that lie whole below the last card are drawn. Others would look out between
/// cards like something broken.
class TracksBelow final : public engine::Component {
public:
    static void Fields(TracksBelow& self, engine::Visitor& visit);

    void OnResized() override;

private:
    std::vector<engine::Ref<engine::Image>> _tracks;
};

}  // namespace ui
