#pragma once

#include "core/data/ApplicationUtils.h"
#include "core/storage/LocalStorage.h"
#include "gameplay/records/GenericBinaryDataWrapper.h"

#include <string>

namespace gameplay {

/// A service that keeps one record. The key is the file's name below the save folder and may have folders in
/// it. The record is read at its first use; from then on the one in memory is the truth.
template <core::StoredRecord T>
class DataManagerBase : public engine::Tracked {
public:
    DataManagerBase(const std::string& key, core::LocalStorage& storage)
        : _dataWrapper(storage.CreateDataWrapper<GenericBinaryDataWrapper<T>>(
              core::ApplicationUtils::SaveDirectory(), key)) {}

    /// Forgets the record and removes its file. The next use begins with a new one.
    void Clear() { _dataWrapper->Delete(); }

protected:
    T& Data() const { return _dataWrapper->Data(); }
    /// The record as it is now, written on a worker: the frame that a move falls into doesn't wait for the
    /// disk. Saves of one file keep their order.
    void SaveData() { _dataWrapper->WriteAsync(); }

private:
    std::unique_ptr<GenericBinaryDataWrapper<T>> _dataWrapper;
};

}  // namespace gameplay
