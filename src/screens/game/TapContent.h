#pragma once

#include "engine/draw/Image.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "gameplay/board/GestureHandler.h"
#include "ui/windows/AbstractWindowContent.h"

#include <memory>

namespace screens {

/// A ring that spreads from a finger and vanishes.
class GameTapView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    engine::Tween Animate();

private:
    engine::Ref<engine::Image> _innerCircle, _outerCircle;
};

/// Shows a ring for every tap on the board. The component is on a node that is as large as the board.
class GameWindowTapContentView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    gameplay::GestureHandler& Gestures() const { return *_gestureHandler; }
    void ShowTap(engine::Vec2 position);

private:
    std::shared_ptr<const engine::Template> _tap;
    engine::Ref<gameplay::GestureHandler> _gestureHandler;
};

class GameWindowTapContentController final
    : public ui::AbstractWindowContentController<GameWindowTapContentView> {
    void Follow() override;
};

}  // namespace screens
