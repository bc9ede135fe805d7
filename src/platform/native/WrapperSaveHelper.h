#pragma once

#include "engine/base/Date.h"
#include "engine/data/Files.h"

#include <optional>
#include <string>
#include <string_view>

namespace platform {

/// Saves single values for the code around the native plugins, with one folder for each key. With backups, an
/// unreadable value is replaced by the one before it. Failures are reported and never thrown.
class WrapperSaveHelper {
public:
    explicit WrapperSaveHelper(int backupCount) : _backupCount(backupCount) {}

    void Save(std::string_view key, std::string_view bytes) const;  // without a value the key is deleted
    void Save(std::string_view key, engine::Date date) const;
    void Delete(std::string_view key) const;
    std::optional<std::string> TryToRead(std::string_view key) const;
    std::optional<engine::Date> TryToReadDate(std::string_view key) const;

private:
    engine::Path NextFile(const engine::Path& folder) const;

    int _backupCount;
};

}  // namespace platform
