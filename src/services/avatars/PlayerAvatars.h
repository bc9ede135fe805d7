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

/// The little pictures of players: which ones the player owns and wears, and those of others. Always found in
/// the container; without avatars `IsEnabled` says so, and rows, pages and popups leave theirs out.
class PlayerAvatars final : public core::Service<core::LocalStorage> {
public:
    using Picture = std::shared_ptr<const engine::Sprite>;

    explicit PlayerAvatars(std::shared_ptr<const AvatarsSettings> settings)
        : _settings(std::move(settings)) {}

    bool IsEnabled() const { return _settings != nullptr; }

    /// The player has won it. It counts once, however often it is claimed; the first source ("Tournaments",
    /// an event's name) stays. True when it is new. Saved with the `core::Deed` it belongs to.
    bool Claim(std::uint32_t id, const std::string& source);
    bool Owns(std::uint32_t id) const;
    std::vector<std::uint32_t> Owned() const;

    std::uint32_t Worn() const;
    /// Puts on one of those the player owns; 0 takes it off. Others change nothing.
    void Wear(std::uint32_t id);
    engine::Event<> WornChanged;

    /// None for 0 and for numbers that this game doesn't know.
    Picture PictureOf(std::uint32_t id) const;
    /// Another player's. A number from a newer game becomes one of the free pictures, the same each time for
    /// that name. None: a player without one.
    Picture PictureOf(std::string_view name, std::uint32_t id) const;

private:
    void Start(core::LocalStorage& storage) override;
    const AvatarSettings* Find(std::uint32_t id) const;

    const std::shared_ptr<const AvatarsSettings> _settings;
    std::optional<core::SavedRecord<PlayerAvatarsData>> _data;  // from the start on
};

}  // namespace services
