#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"
#include "tournaments/state/StandingsState.h"

namespace tournaments {

/// Beside who would win an avatar. A tap opens it, and a bubble shows what is inside.
class GiftBox final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// What the place would win. It comes and goes softly when the same player rises or falls.
    void Show(const PlayerRowState& place, bool isSamePlayer);
    const PlayerRowState& Place() const { return _place; }
    bool IsShown() const { return _isShown; }

    void SetIsOpen(bool isOpen);
    /// Where gifts are yet to fly to, nothing is seen.
    void SetIsAwaited(bool isAwaited) { _group->Alpha = isAwaited ? 0 : 1; }
    /// It has landed.
    void Appear();

    void OnCreate() override;

private:
    bool HasGift() const;
    void Fade(bool isShown);

    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Node> _lid;

    PlayerRowState _place;
    bool _isShown = false;
    engine::Tween _fade, _open;
};

}  // namespace tournaments
