#pragma once

#include "core/data/IDataProvider.h"
#include "core/storage/Deed.h"
#include "core/storage/LocalStorage.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Files from older versions of the game, in which each record was a single file. They become the copies of a
/// record.
struct MigrationInfo {
    std::string TargetFileName;
    engine::Path TargetDirectory;
    std::vector<engine::Path> FullPathsFromEarlyToLate;

    bool IsValid() const;
};

/// Reads data that older versions of the game stored in other places. It deletes the old data as soon as the
/// new records are on the disk. If they can't be written, or the game is killed before, the next start reads
/// the old data again:
///
///     core::OldData old(_storage);
///     if (const auto token = old.Value<std::string>(prefs, "TournamentsUserToken")) {
///         _token->Value = *token;
///         _token.SaveLater();
///     }
///
/// Make it as a local variable, like a `Deed`.
class OldData {
public:
    explicit OldData(LocalStorage& storage) : _storage(storage), _deed(storage) {}
    ~OldData();

    /// Reads a small value. None if there is none; a default T if it can't be read. `values` must exist for
    /// some more frames.
    template <class T>
    std::optional<T> Value(IDataProvider& values, std::string_view key) {
        if (!values.HasKey(key)) return std::nullopt;
        _taken.push_back({&values, std::string(key)});
        return values.GetValue(key, T());
    }
    /// Reads a single file, or none if there is none.
    std::optional<std::string> File(const engine::Path& file);
    /// Makes files that contain a record the copies of that record. Returns false if that fails or if the
    /// record has copies already; nothing is lost then.
    bool TryMigrate(const MigrationInfo& info) { return _storage.Disk().TryMigrate(info); }
    /// Makes a single file, which is already in the record's folder, the first copy of the record.
    void MigrateInPlace(const engine::Path& folder, const std::string& file);

private:
    struct TakenValue {
        IDataProvider* Values;
        std::string Key;
    };
    LocalStorage& _storage;
    const Deed _deed;
    std::vector<TakenValue> _taken;
};

}  // namespace core
