#pragma once

#include "core/data/IDataProvider.h"

#include <memory>

namespace core {

class CryptoProvider;

/// Stores values in the engine's settings. All modules share these, so `DeleteAll` deletes the values of
/// other modules, too. Main thread only.
class StoredPrefsDataProvider final : public IDataProvider {
public:
    /// Makes a store. Its keys and values are encrypted if there is a `CryptoProvider`.
    explicit StoredPrefsDataProvider(std::shared_ptr<const CryptoProvider> crypto = nullptr)
        : _crypto(std::move(crypto)) {}

    bool HasKey(std::string_view key) const override;
    void Delete(std::string_view key) override;
    void DeleteAll() override;
    void ForceSave() override;

protected:
    std::string GetText(std::string_view key) const override;
    void SetText(std::string_view key, const std::string& text) override;

private:
    std::string Hidden(std::string_view text) const;

    std::shared_ptr<const CryptoProvider> _crypto;
};

}  // namespace core
