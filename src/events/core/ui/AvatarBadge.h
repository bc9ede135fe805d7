#pragma once

#include "engine/tween/Tween.h"
#include "events/core/life/EventProgress.h"
#include "services/avatars/AvatarView.h"
#include "ui/kit/PressableButton.h"
#include "ui/kit/ProgressBars.h"

namespace events {

/// The picture that waits for the player, on an event's own screen: a ring fills up to it. From
/// `events/ui/avatar_badge`.
class AvatarBadge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// None: the badge isn't there.
    void Show(const std::optional<NextAvatar>& avatar);
    /// It comes from the side, for the first time.
    void Enter();
    /// Tapped, after it has answered.
    engine::Event<> Clicked;

    void OnCreate() override;

private:
    void Bounce();

    engine::Ref<ui::PressableButton> _press;
    engine::Ref<ui::RoundedProgressBar> _ring;
    engine::Ref<services::AvatarView> _avatar;
    engine::Ref<engine::Rect> _body;  // all that moves
    engine::Ref<engine::Node> _lock;
    engine::Ref<engine::Rect> _shine;  // crosses the picture
    engine::Tween _move;
};

}  // namespace events
