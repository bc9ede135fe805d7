#pragma once

#include "engine/data/Files.h"

#include <string_view>

namespace core {
class IDataProvider;
}

namespace ui {

/// Remembers the number of the chosen theme from one run to the next, in a file of four bytes.
class ThemesDataController final {
public:
    ThemesDataController();

    int CurrentTheme() const { return _currentThemeId; }
    void SetCurrentTheme(int theme) { _currentThemeId = theme; }

    /// Reads the file. Without one, what an older release has left with the provider is taken over.
    void Load(const core::IDataProvider* migrationDataProvider = nullptr);
    void Save() const;

private:
    bool TryMigrate(const core::IDataProvider* provider);

    engine::Path _fileSavePath;
    int _currentThemeId = 0;
};

}  // namespace ui
