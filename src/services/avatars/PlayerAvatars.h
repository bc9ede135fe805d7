#pragma once

#include "core/container/Service.h"
#include "core/storage/SavedRecord.h"
#include "services/avatars/AvatarsData.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace services {

/// The small pictures of players: which ones the player owns, the one in use, and those of other players.
/// This service always exists. In a game without avatars `IsEnabled` is false, and rows, pages and popups
/// leave them out.
class PlayerAvatars final : public core::Service<core::LocalStorage> {
public:
    using Picture = std::shared_ptr<const engine::Sprite>;

    explicit PlayerAvatars(std::shared_ptr<const AvatarsSettings> settings)
        : _settings(std::move(settings)) {}

    bool IsEnabled() const { return _settings != nullptr; }

    /// Gives the player a picture that was won. It counts once, however often it is claimed, and keeps its
    /// first source ("Tournaments", or the name of an event). Returns true if it is new. Saved together with
    /// the `core::Deed` around this call.
    bool Claim(std::uint32_t id, const std::string& source);
    bool Owns(std::uint32_t id) const;
    std::vector<std::uint32_t> Owned() const;

    std::uint32_t Worn() const;
    /// Uses a picture that the player owns; 0 removes it. Other numbers change nothing.
    void Wear(std::uint32_t id);
    engine::Event<> WornChanged;

    /// The picture with this number. Null for 0 and for unknown numbers.
    Picture PictureOf(std::uint32_t id) const;
    /// Another player's picture. A number from a newer version of the game becomes one of the free pictures,
    /// always the same one for that name. Null for a player without a picture.
    Picture PictureOf(std::string_view name, std::uint32_t id) const;

private:
    void Start(core::LocalStorage& storage) override;
    const AvatarSettings* Find(std::uint32_t id) const;

    const std::shared_ptr<const AvatarsSettings> _settings;
    std::optional<core::SavedRecord<PlayerAvatarsData>> _data;  // none until this service has started
};

}  // namespace services
