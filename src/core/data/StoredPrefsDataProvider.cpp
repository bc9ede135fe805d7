#include "core/data/StoredPrefsDataProvider.h"

#include "core/data/CryptoProvider.h"
#include "engine/base/Log.h"
#include "engine/data/Settings.h"

namespace core {

std::string StoredPrefsDataProvider::Hidden(std::string_view text) const {
    return _crypto ? _crypto->GetEncryptedString(text) : std::string(text);
}

bool StoredPrefsDataProvider::HasKey(std::string_view key) const {
    return engine::Settings().Has(Hidden(key));
}
void StoredPrefsDataProvider::Delete(std::string_view key) {
    engine::Settings().Remove(Hidden(key));
}
void StoredPrefsDataProvider::DeleteAll() {
    engine::Settings().Clear();
}
void StoredPrefsDataProvider::ForceSave() {
    engine::Settings().Save();
}
std::string StoredPrefsDataProvider::GetText(std::string_view key) const {
    std::string stored = engine::Settings().Get(Hidden(key));
    if (!_crypto || stored.empty()) return stored;
    auto text = _crypto->GetDecryptedString(stored);
    if (!text) engine::Log().Error("'" + std::string(key) + "' can't be read: " + text.Fault());
    return std::move(text).ValueOr({});
}
void StoredPrefsDataProvider::SetText(std::string_view key, const std::string& text) {
    engine::Settings().Set(Hidden(key), Hidden(text));
}

}  // namespace core
