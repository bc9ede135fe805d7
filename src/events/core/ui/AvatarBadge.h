#pragma once

#include "engine/tween/Tween.h"
#include "services/avatars/AvatarView.h"
#include "ui/kit/PressableButton.h"
#include "ui/kit/ProgressBars.h"

namespace events {

/// The next avatar to win.
struct NextAvatar {
    std::uint32_t Id = 0;  // the avatar's id in the game's own list of avatars
    float Progress = 0;    // 0..1, the way from the last avatar to this one
};

/// Shows which avatar the player can win next, with a ring that fills up. No kind of events here gives
/// avatars; the badge is for kinds that do. The template is `events/ui/avatar_badge`.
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
    engine::Tween _move, _bounce;      // both may run at once
};

}  // namespace events
