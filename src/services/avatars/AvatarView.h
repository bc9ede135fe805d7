#pragma once

#include "engine/draw/Image.h"
#include "services/avatars/PlayerAvatars.h"

#include <cstdint>
#include <string_view>

namespace services {

/// A player's picture in any template, a disc of 96 with its lip; scale its node for other sizes. Who has
/// none gets the plain figure. Switched off in a game without avatars, so that a row closes up.
///
///   <Node name="avatar" from="avatars/avatar" scale="0.5"/>
class AvatarView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(std::uint32_t id);
    /// Another player's: see `PlayerAvatars::PictureOf`.
    void Show(std::string_view name, std::uint32_t id);
    /// The player's own, also after another is put on.
    void ShowOwn();

private:
    void Draw(const PlayerAvatars& avatars, PlayerAvatars::Picture picture);

    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _nobody;
};

}  // namespace services
