#pragma once

#include "engine/data/Files.h"

namespace ui {

/// Saves the number of the chosen theme, in a file of four bytes.
class ThemesDataController final {
public:
    ThemesDataController();

    int CurrentTheme() const { return _currentThemeId; }
    void SetCurrentTheme(int theme) { _currentThemeId = theme; }

    /// If the file can't be read, the number stays as it is. If there is no file yet, the choice of an older
    /// game is taken over.
    void Load();
    void Save() const;

private:
    void TryMigrate();

    engine::Path _fileSavePath;
    int _currentThemeId = 0;
};

}  // namespace ui
