#pragma once

#include "engine/draw/Image.h"
#include "services/avatars/PlayerAvatars.h"

#include <cstdint>
#include <string_view>

namespace services {

/// Shows a player's picture in any template. It is a disc of 96 units; scale its node for other sizes.
/// Players without a picture get a plain figure. In a game without avatars the node is inactive, and takes no
/// room.
///
///   <Node name="avatar" from="avatars/avatar" scale="0.5"/>
class AvatarView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(std::uint32_t id);
    /// Shows another player's picture: see `PlayerAvatars::PictureOf`.
    void Show(std::string_view name, std::uint32_t id);
    /// Shows the player's own picture, and follows its changes.
    void ShowOwn();

private:
    void Draw(const PlayerAvatars& avatars, PlayerAvatars::Picture picture);

    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _nobody;
};

}  // namespace services
