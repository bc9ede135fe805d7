#pragma once

#include "engine/scene/Component.h"

namespace ui {

/// On cards that lie in a page: of the page's tracks only those are drawn that lie whole below the last card.
/// Others would look out between cards like something broken.
class TracksBelow final : public engine::Component {
public:
    static void Fields(TracksBelow&, engine::Visitor&) {}

    void OnResized() override;
};

}  // namespace ui
