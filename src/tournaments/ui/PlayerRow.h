#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "services/avatars/AvatarView.h"
#include "tournaments/state/StandingsState.h"
#include "tournaments/ui/PlaceBadge.h"
#include "tournaments/ui/gifts/GiftBox.h"

#include <functional>
#include <string>

namespace tournaments {

/// What rows need to know about the player themselves.
struct OwnLook {
    std::string Nickname;       // empty: "You"
    int PlacesRisen = 0;        // since they looked last
    bool CountsPoints = false;  // from what they were then, before the row climbs
    bool HasStar = false;       // beside the points
    /// They would like another name. None: nobody chooses one here.
    std::function<void()> Rename = {};
};

/// One player in the standings: a row, or a column of the podium.
class PlayerRow final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const PlayerRowState& player, const OwnLook& own);

    void OnCreate() override;

private:
    engine::Ref<PlaceBadge> _place;
    engine::Ref<services::AvatarView> _avatar;
    engine::Ref<core::LocalizedSdfTextField> _name, _points;
    engine::Ref<engine::Node> _rise;  // none: this one doesn't tell
    engine::Ref<core::LocalizedSdfTextField> _placesRisen;
    engine::Ref<engine::Node> _star;  // none: not in this place
    engine::Ref<GiftBox> _gift;
    engine::Ref<engine::Node> _rename;  // the pencil; none: not in this place

    std::string _player;  // whom it shows
    std::function<void()> _onRename;
};

}  // namespace tournaments
