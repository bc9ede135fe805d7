#include "engine/base/Event.h"

#include <algorithm>

namespace engine {

Token Subscriptions::Add(const Tracked& owner, const Key& method, std::shared_ptr<Slot> slot) {
    std::erase_if(_slots, [](const auto& each) { return !each->Owner->Lasts(); });
    slot->Id = ++_lastId;
    slot->Owner = owner.GetLife();
    slot->Method = method;
    _slots.push_back(std::move(slot));
    return Token(_lastId);
}

void Subscriptions::Remove(Token& token) {
    std::erase_if(_slots, [&](const auto& slot) { return slot->Id == token._id; });
    token = {};
}

void Subscriptions::RemoveFirst(const Tracked& owner, const Key& method) {
    const auto at = std::ranges::find_if(
        _slots, [&](const auto& slot) { return slot->Owner == owner.GetLife() && slot->Method == method; });
    if (at != _slots.end()) _slots.erase(at);
}

void Subscriptions::RemoveAll(const Tracked& owner) {
    std::erase_if(_slots, [&](const auto& slot) { return slot->Owner == owner.GetLife(); });
}

std::size_t Subscriptions::Count() const {
    return static_cast<std::size_t>(
        std::ranges::count_if(_slots, [](const auto& slot) { return slot->Owner->Lasts(); }));
}

}  // namespace engine
