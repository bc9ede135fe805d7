#pragma once

#include "engine/data/Files.h"

namespace ui {

/// Remembers the number of the chosen theme from one run to the next, in a file of four bytes.
class ThemesDataController final {
public:
    ThemesDataController();

    int CurrentTheme() const { return _currentThemeId; }
    void SetCurrentTheme(int theme) { _currentThemeId = theme; }

    /// Without a readable file the number stays as it is. Where there is none yet, the choice that an older
    /// game kept among the settings is taken over.
    void Load();
    void Save() const;

private:
    void TryMigrate();

    engine::Path _fileSavePath;
    int _currentThemeId = 0;
};

}  // namespace ui
