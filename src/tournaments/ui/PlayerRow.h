#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "services/avatars/AvatarView.h"
#include "tournaments/state/StandingsState.h"
#include "tournaments/ui/PlaceBadge.h"
#include "tournaments/ui/gifts/GiftBox.h"

#include <functional>
#include <string>

namespace tournaments {

/// The data that rows need about the player of this device.
struct OwnLook {
    std::string Nickname;  // empty: "You"
    int PlacesRisen = 0;   // places risen since the player looked last
    int CountsTo = 0;      // the row begins with the old points, and counts up to these before it climbs
    bool HasStar = false;  // a mark beside the points
    /// Called when the player taps the pencil to change the name. Empty if players can't choose a name.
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
    engine::Ref<PlaceBadge> _medal;  // on the podium: shown instead of `_place` where avatars would be
    engine::Ref<services::AvatarView> _avatar;
    engine::Ref<engine::Node> _avatarPlace;  // the room beside the name; null if the picture needs none
    engine::Ref<core::LocalizedSdfTextField> _name, _points;
    engine::Ref<engine::Node> _rise;  // the places risen; null if this kind of row doesn't show them
    engine::Ref<core::LocalizedSdfTextField> _placesRisen;
    engine::Ref<engine::Node> _star;  // the star beside the points; null if this kind of row has none
    engine::Ref<GiftBox> _gift;
    engine::Ref<engine::Button> _rename;  // the name and the pencil; null if this kind of row has no pencil
    engine::Ref<engine::Node> _pencil;

    std::string _player;  // the player in this row
    std::function<void()> _onRename;
};

}  // namespace tournaments
