#pragma once

#include "engine/tween/Tween.h"
#include "events/core/life/EventProgress.h"
#include "services/avatars/AvatarView.h"
#include "ui/kit/PressableButton.h"
#include "ui/kit/ProgressBars.h"

namespace events {

/// Shows on an event's own screen which avatar the player can win next. A ring around it fills up. The
/// template is `events/ui/avatar_badge`.
class AvatarBadge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows this avatar on the badge. None: hides the badge.
    void Show(const std::optional<NextAvatar>& avatar);
    /// Moves the badge in from the side, when it appears for the first time.
    void Enter();
    /// Raised a moment after a tap on the badge, when the badge has grown.
    engine::Event<> Clicked;

    void OnCreate() override;

private:
    void Bounce();

    engine::Ref<ui::PressableButton> _press;
    engine::Ref<ui::RoundedProgressBar> _ring;
    engine::Ref<services::AvatarView> _avatar;
    engine::Ref<engine::Rect> _body;  // the whole badge, which grows and moves
    engine::Ref<engine::Node> _lock;
    engine::Ref<engine::Rect> _shine;  // a light that moves across the avatar's picture
    engine::Tween _move;
};

}  // namespace events
