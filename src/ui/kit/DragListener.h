#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/scene/Component.h"

namespace ui {

/// Tells when a finger begins to drag over its node, and when it lets go. A scroll view on the node moves all
/// the same.
class DragListener final : public engine::Component,
                           public engine::BeginDrag,
                           public engine::Drag,
                           public engine::EndDrag {
public:
    engine::Event<> DragStarted;
    engine::Event<> DragEnded;

    void OnBeginDrag(engine::PointerEvent&) override { DragStarted.Raise(); }
    void OnDrag(engine::PointerEvent&) override {}  // only who takes drags hears of their begin and end
    void OnEndDrag(engine::PointerEvent&) override { DragEnded.Raise(); }
};

}  // namespace ui
