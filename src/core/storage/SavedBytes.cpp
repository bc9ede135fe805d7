#include "core/storage/SavedBytes.h"

#include "engine/run/Posted.h"

#include <utility>

namespace core {

SavedBytes::SavedBytes(LocalStorage& storage,
    const engine::Path& folder,
    const std::string& file,
    std::function<void(WriteFailureReason)> failed)
    : _storage(storage), _file(storage.PathOf(folder, file, typeid(SavedBytes))), _failed(std::move(failed)) {
    storage.UserDataRemoved.Add(*this, [this] {
        _storage.Disk().Change({FileChange::Kind::Remove, _file, {}});
    });
}

void SavedBytes::SaveLater(std::string bytes) {
    auto failed = engine::Guard(*this, _failed);
    _storage.Disk().Change(
        {FileChange::Kind::Replace, _file, std::move(bytes), [failed](WriteFailureReason why) {
             engine::Post([failed, why]() mutable { failed(why); });
         }});
}

}  // namespace core
