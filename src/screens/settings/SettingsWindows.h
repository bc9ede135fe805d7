#pragma once

#include "ui/windows/PageWindow.h"

#include <string>
#include <string_view>

namespace screens {

// The pages behind the gear button. Their templates list the rows, and SettingsCards does the rest.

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

/// A page with switches and links to other pages. Only other builds of the game open it.
class LegacySettingsWindowController final : public ui::PageWindow {
public:
    std::string ScreenId() const override;

protected:
    void OnInit() override;
};

/// Opens the page behind the gear button, in the menu and in a level. Analytics get the tap as an action of
/// `screen`, unless it is empty.
void OpenOptions(ui::IWindowsManager& windows, std::string_view screen = {});

}  // namespace screens
