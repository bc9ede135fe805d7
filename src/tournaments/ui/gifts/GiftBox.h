#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"
#include "services/avatars/AvatarView.h"
#include "tournaments/state/StandingsState.h"

namespace tournaments {

/// The gift beside a player who would win an avatar. A tap opens it, and a bubble shows what is in it.
class GiftBox final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows the gift for this place. If the same player rises or falls, the gift fades in or out.
    void Show(const PlayerRowState& place, bool isSamePlayer);
    const PlayerRowState& Place() const { return _place; }
    bool IsShown() const { return _isShown; }

    void SetIsOpen(bool isOpen);
    /// Hides the gift until it has flown to its place.
    void SetIsAwaited(bool isAwaited) { _group->Alpha = isAwaited ? 0 : 1; }
    /// Shows the gift after its flight.
    void Appear();

    void OnCreate() override;

private:
    bool HasGift() const;
    void Fade(bool isShown);

    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Node> _lid;
    engine::Ref<services::AvatarView> _avatar;  // on the box; null if only the bubble shows what is in it

    PlayerRowState _place;
    bool _isShown = false;
    engine::Tween _fade, _open;
};

}  // namespace tournaments
