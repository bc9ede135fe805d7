#pragma once

#include "engine/data/Files.h"

namespace core {
class IDataProvider;
}

namespace ui {

/// Saves the number of the chosen theme, in a file of four bytes.
class ThemesDataController final {
public:
    ThemesDataController();

    int CurrentTheme() const { return _currentThemeId; }
    void SetCurrentTheme(int theme) { _currentThemeId = theme; }

    /// Reads the number of the theme from its file. If the file can't be read, the number stays as it is. If
    /// there is no file yet, the theme that an older version of the game has saved in `older` is used. This
    /// game gives none: no screen changes the theme, so its players could never leave what they had chosen.
    void Load(const core::IDataProvider* older = nullptr);
    void Save() const;
    bool IsSaveFileExist() const { return engine::Files().Exists(_fileSavePath); }

private:
    void TryMigrate(const core::IDataProvider& older);

    engine::Path _fileSavePath;
    int _currentThemeId = 0;
};

}  // namespace ui
