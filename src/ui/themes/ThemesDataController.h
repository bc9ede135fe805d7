#pragma once

#include "engine/data/Files.h"

namespace ui {

/// Saves the number of the chosen theme, in a file of four bytes.
class ThemesDataController final {
public:
    ThemesDataController();

    int CurrentTheme() const { return _currentThemeId; }
    void SetCurrentTheme(int theme) { _currentThemeId = theme; }

    /// Reads the number of the theme from its file. If the file can't be read, the number stays as it is. If
    /// there is no file yet, the theme that was chosen in an older version of the game is used.
    void Load();
    void Save() const;

private:
    void TryMigrate();

    engine::Path _fileSavePath;
    int _currentThemeId = 0;
};

}  // namespace ui
