#pragma once

#include "core/data/IDataProvider.h"

#include <memory>

namespace core {

class CryptoProvider;

/// Values in the engine's settings, which all modules share: `DeleteAll` clears those of the others, too.
/// Main thread.
class StoredPrefsDataProvider final : public IDataProvider {
public:
    /// With a crypto provider neither keys nor values can be read by others.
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
