#pragma once

#include "engine/tween/Tween.h"
#include "gameplay/render/LevelPicture.h"
#include "ui/kit/PressableButton.h"

namespace events::postcard {

/// A bubble with the board of a level, pointing at the level's cell. A tap on it plays the level.
class LevelBubble final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// `scale` is 1 for cards on phones, and more for larger cards.
    void Show(const gameplay::LevelData& level, const engine::Rect& cell, float scale);
    void Hide();
    bool IsShown() const { return _isShown; }
    engine::Event<> Clicked;

    void OnCreate() override;

private:
    engine::Ref<engine::Rect> _bubble;  // its pivot is the tip
    engine::Ref<engine::Node> _tip;
    engine::Ref<gameplay::LevelPicture> _picture;
    engine::Ref<ui::PressableButton> _press;
    bool _isShown = false;
    engine::Tween _growth;
};

}  // namespace events::postcard
