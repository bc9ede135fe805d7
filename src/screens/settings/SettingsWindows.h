#pragma once

#include "ui/windows/PageWindow.h"

#include <string>

namespace screens {

// The pages behind the gear. Their templates say which rows they have; SettingsCards does the rest.

class OptionsWindowController final : public ui::PageWindow {
public:
    std::string ScreenId() const override;
};

class SettingsWindowController final : public ui::PageWindow {
public:
    std::string ScreenId() const override;
};

class AboutWindowController final : public ui::PageWindow {
public:
    std::string ScreenId() const override;
};

/// Switches and options on one page, as they were once. Nothing in the game leads here.
class LegacySettingsWindowController final : public ui::PageWindow {
public:
    std::string ScreenId() const override;

protected:
    void OnInit() override;
};

/// What the gear does, in the menu and in a level.
void OpenOptions(ui::IWindowsManager& windows);

}  // namespace screens
