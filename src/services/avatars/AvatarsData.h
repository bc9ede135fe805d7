#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/assets/Assets.h"
#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"

#include <cstdint>
#include <string>
#include <vector>

namespace services {

/// A picture that players can have. The number 0 means no picture.
struct AvatarSettings {
    void Fields(engine::Visitor& visit);
    std::uint32_t Id = 0;
    engine::Lazy<engine::Sprite> Picture;
    bool IsWon = false;  // players get this picture only by winning it in tournaments
};

/// The record avatars/settings. Without it the game has no avatars, as it ships. To see some:
///   ./play --assets assets/gallery/avatars
struct AvatarsSettings {
    void Fields(engine::Visitor& visit);
    std::vector<AvatarSettings> Avatars;
    std::uint32_t First = 0;  // the picture of a new player
};

struct OwnedAvatar {
    std::uint32_t Id = 0;
    std::string Source;
};
struct PlayerAvatarsData {
    std::vector<OwnedAvatar> Owned;
    std::uint32_t Worn = 0;
    bool HasChosen = false;  // false: the player still has the picture of all new players
};

}  // namespace services

template <>
inline constexpr auto core::StoredForm<services::OwnedAvatar> = core::Record({.Class = 2},
    core::Stored(1, &services::OwnedAvatar::Id),
    core::Stored(2, &services::OwnedAvatar::Source));
template <>
inline constexpr auto core::StoredForm<services::PlayerAvatarsData> = core::Record(
    {.Container = 1, .Class = 1},
    core::Stored(1, &services::PlayerAvatarsData::Owned),
    core::Stored(2, &services::PlayerAvatarsData::Worn),
    core::Stored(3, &services::PlayerAvatarsData::HasChosen));
