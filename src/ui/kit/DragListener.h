#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/scene/Component.h"

namespace ui {

/// Raises events when a finger begins to drag over its node, and when the finger leaves. A scroll view on the
/// node still scrolls.
class DragListener final : public engine::Component,
                           public engine::BeginDrag,
                           public engine::Drag,
                           public engine::EndDrag {
public:
    engine::Event<> DragStarted;
    engine::Event<> DragEnded;

    void OnBeginDrag(engine::PointerEvent&) override { DragStarted.Raise(); }
    // This function is empty, but without it the engine reports neither the begin nor the end of a drag.
    void OnDrag(engine::PointerEvent&) override {}
    void OnEndDrag(engine::PointerEvent&) override { DragEnded.Raise(); }
};

}  // namespace ui
