#pragma once

#include "core/data/IDataProvider.h"

namespace core {

/// Values in the engine's settings, which all modules share: `DeleteAll` clears those of the others, too.
/// Main thread.
class StoredPrefsDataProvider final : public IDataProvider {
public:
    bool HasKey(std::string_view key) const override;
    void Delete(std::string_view key) override;
    void DeleteAll() override;
    void ForceSave() override;

protected:
    std::string GetText(std::string_view key) const override;
    void SetText(std::string_view key, const std::string& text) override;
};

}  // namespace core
