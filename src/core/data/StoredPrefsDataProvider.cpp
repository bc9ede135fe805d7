#include "core/data/StoredPrefsDataProvider.h"

#include "engine/data/Settings.h"

namespace core {

bool StoredPrefsDataProvider::HasKey(std::string_view key) const {
    return engine::Settings().Has(key);
}
void StoredPrefsDataProvider::Delete(std::string_view key) {
    engine::Settings().Remove(key);
}
void StoredPrefsDataProvider::DeleteAll() {
    engine::Settings().Clear();
}
void StoredPrefsDataProvider::ForceSave() {
    engine::Settings().Save();
}
std::string StoredPrefsDataProvider::GetText(std::string_view key) const {
    return engine::Settings().Get(key);
}
void StoredPrefsDataProvider::SetText(std::string_view key, const std::string& text) {
    engine::Settings().Set(key, text);
}

}  // namespace core
