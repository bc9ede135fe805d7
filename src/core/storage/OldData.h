#pragma once

#include "core/data/IDataProvider.h"
#include "core/storage/Deed.h"
#include "core/storage/LocalStorage.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Files of a time when each record was a single file, to become the ring of a logical file.
struct MigrationInfo {
    std::string TargetFileName;
    engine::Path TargetDirectory;
    std::vector<engine::Path> FullPathsFromEarlyToLate;

    bool IsValid() const;
};

/// Takes over what older versions of the game kept in other places. What is taken here is removed together
/// with the saving of the new records, so that it is read once, and a kill in between loses nothing:
///
///     core::OldData old(_storage);
///     if (const auto token = old.Value<std::string>(prefs, "TournamentsUserToken")) {
///         _token->Value = *token;
///         _token.SaveLater();
///     }
///
/// Like a `Deed` it must not outlive the call in which it was made.
class OldData {
public:
    explicit OldData(LocalStorage& storage) : _storage(storage), _deed(storage) {}
    ~OldData();

    /// A small value. None when the key holds nothing, and a new T when nobody can read it.
    /// `values` outlives the game's next frames. Were the game killed right after the deed, the value would
    /// be taken over a second time.
    template <class T>
    std::optional<T> Value(IDataProvider& values, std::string_view key) {
        if (!values.HasKey(key)) return std::nullopt;
        _taken.push_back({&values, std::string(key)});
        return values.GetValue(key, T());
    }
    /// A single file. None when there is none.
    std::optional<std::string> File(const engine::Path& file);
    /// Files that hold the very record, which take the names of its copies. False when it could not be done
    /// or the record has copies already. Nothing is lost then.
    bool TryMigrate(const MigrationInfo& info) { return _storage.Disk().TryMigrate(info); }
    /// The same for a single file that lies where the record's copies belong now.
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
