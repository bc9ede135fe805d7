#pragma once

#include "awards/ui/AwardPicture.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/layout/RowColumn.h"
#include "engine/tween/Tween.h"
#include "services/avatars/AvatarView.h"
#include "tournaments/state/StandingsState.h"

namespace tournaments {

/// Shows what is in a gift: the avatar, and the medal if the place wins one, too.
class GiftBubble final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const PlayerRowState& place);
    void Hide();
    /// Opens the bubble above this point of its parent's space. The tip of the bubble is on the point.
    void PointAt(engine::Vec2 gift);

private:
    void Rise(bool isShown);

    engine::Ref<engine::Row> _card;
    engine::Ref<engine::Rect> _tip;
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<services::AvatarView> _avatar;
    engine::Ref<engine::Node> _medalPlace;
    engine::Ref<awards::AwardPicture> _medal;
    float _risen = 0;  // how far the bubble is open, from 0 to 1
    engine::Tween _rise;
};

}  // namespace tournaments
