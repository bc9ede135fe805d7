#include "engine/data/Settings.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Json.h"
#include "engine/data/Paths.h"

namespace engine {

namespace {
Path SettingsFile() {
    return Paths().Persistent / "settings.json";
}
}  // namespace

SettingsStore& Settings() {
    return Singleton<SettingsStore>();
}

void SettingsStore::Load() {
    if (_isLoaded) return;
    _isLoaded = true;
    const auto text = Files().Read(SettingsFile());
    if (!text) return;  // there is no file before the first save
    const auto json = Json::Parse(*text);
    if (!json) {
        Log().Warning("settings.json can't be read: " + json.Fault());
        return;
    }
    for (const auto& [key, value] : json->Members()) _values[key] = value.Text();
}

std::string SettingsStore::Get(std::string_view key, std::string_view other) {
    Load();
    const auto at = _values.find(key);
    return std::string(at == _values.end() ? other : std::string_view(at->second));
}

bool SettingsStore::Has(std::string_view key) {
    Load();
    return _values.contains(key);
}

void SettingsStore::Set(std::string_view key, std::string_view value) {
    Load();
    _values.insert_or_assign(std::string(key), std::string(value));
    _isChanged = true;
}

void SettingsStore::Remove(std::string_view key) {
    Load();
    if (const auto at = _values.find(key); at != _values.end()) _values.erase(at);
    _isChanged = true;
}

void SettingsStore::Clear() {
    Load();
    _values.clear();
    _isChanged = true;
}

bool SettingsStore::Save() {
    if (!_isChanged) return true;
    Json json = Json::Object();
    for (const auto& [key, value] : _values) json.Set(key, value);
    if (const auto written = Files().Write(SettingsFile(), json.Write(2)); !written) {
        Log().Error(written.Fault());
        return false;
    }
    _isChanged = false;
    return true;
}

}  // namespace engine
