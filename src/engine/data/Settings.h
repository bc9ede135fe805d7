#pragma once

#include <map>
#include <string>
#include <string_view>

namespace engine {

/// Small texts by key, kept in one file from one start of the game to the next. Saved on pause and at the
/// end.
class SettingsStore {
public:
    std::string Get(std::string_view key, std::string_view other = {});
    bool Has(std::string_view key);
    void Set(std::string_view key, std::string_view value);
    void Remove(std::string_view key);
    void Clear();
    /// Writes the settings. Returns false if that fails; the values then stay in memory.
    bool Save();

private:
    void Load();

    std::map<std::string, std::string, std::less<>> _values;
    bool _isLoaded = false;
    bool _isChanged = false;
};

SettingsStore& Settings();

}  // namespace engine
