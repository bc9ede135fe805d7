#include "services/avatars/PlayerAvatars.h"

#include <algorithm>

namespace services {

void AvatarSettings::Fields(engine::Visitor& visit) {
    VISIT(Id, Picture, IsWon);
}

void AvatarsSettings::Fields(engine::Visitor& visit) {
    VISIT(Avatars, First);
}

void PlayerAvatars::Start(core::LocalStorage& storage) {
    _data.emplace(storage, "com.quellmoor.avatars", "ModuleData");
    SetInitialized();
}

const AvatarSettings* PlayerAvatars::Find(std::uint32_t id) const {
    if (!_settings || id == 0) return nullptr;
    const auto found = std::ranges::find(_settings->Avatars, id, &AvatarSettings::Id);
    return found == _settings->Avatars.end() ? nullptr : &*found;
}

bool PlayerAvatars::Claim(std::uint32_t id, const std::string& source) {
    // A picture that this game doesn't have is kept for a later version.
    if (!_settings || id == 0 || Owns(id)) return false;
    (*_data)->Owned.push_back({id, source});
    _data->SaveLater();
    return true;
}

bool PlayerAvatars::Owns(std::uint32_t id) const {
    const AvatarSettings* known = Find(id);
    if (known && !known->IsWon) return true;
    return _data && std::ranges::count((*_data)->Owned, id, &OwnedAvatar::Id) > 0;
}

std::vector<std::uint32_t> PlayerAvatars::Owned() const {
    std::vector<std::uint32_t> owned;
    if (!_settings) return owned;
    for (const AvatarSettings& avatar : _settings->Avatars) {
        if (Owns(avatar.Id)) owned.push_back(avatar.Id);
    }
    return owned;
}

std::uint32_t PlayerAvatars::Worn() const {
    if (!_settings || !_data) return 0;
    return (*_data)->HasChosen ? (*_data)->Worn : _settings->First;
}

void PlayerAvatars::Wear(std::uint32_t id) {
    if (!_settings || id == Worn() || (id != 0 && !Owns(id))) return;
    (*_data)->Worn = id;
    (*_data)->HasChosen = true;
    _data->SaveLater();
    WornChanged.Raise();
}

PlayerAvatars::Picture PlayerAvatars::PictureOf(std::uint32_t id) const {
    const AvatarSettings* known = Find(id);
    return known ? known->Picture.Get() : nullptr;
}

PlayerAvatars::Picture PlayerAvatars::PictureOf(std::string_view name, std::uint32_t id) const {
    if (!_settings || id == 0 || Find(id)) return PictureOf(id);
    std::vector<const AvatarSettings*> free;
    for (const AvatarSettings& avatar : _settings->Avatars) {
        if (!avatar.IsWon) free.push_back(&avatar);
    }
    if (free.empty()) return nullptr;
    std::size_t sum = id;
    for (const char letter : name) sum = sum * 31 + static_cast<unsigned char>(letter);
    return free[sum % free.size()]->Picture.Get();
}

}  // namespace services
