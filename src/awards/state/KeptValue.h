#pragma once

#include "core/data/IDataProvider.h"

#include <memory>
#include <utility>

namespace awards {

/// A small value that stays from one start of the game to the next, if the game has a store for it. Without a
/// store nothing is kept, and the value is always empty.
template <class T>
class KeptValue {
public:
    KeptValue(std::shared_ptr<core::IDataProvider> store, const char* key)
        : _store(std::move(store)), _key(key) {}

    T Get() const { return _store ? _store->GetValue(_key, T()) : T(); }
    void Set(const T& value) {
        if (!_store) return;
        _store->SetValue(_key, value);
        _store->ForceSave();
    }
    void Forget() {
        if (!_store || !_store->HasKey(_key)) return;
        _store->Delete(_key);
        _store->ForceSave();
    }

private:
    std::shared_ptr<core::IDataProvider> _store;
    const char* _key;
};

}  // namespace awards
