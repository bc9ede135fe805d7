#pragma once

#include "screens/settings/SettingsEntry.h"
#include "ui/windows/AbstractWindowContent.h"

#include <string>
#include <vector>

namespace screens {

/// Fills the cards beside it and does what their rows are for. Each part is a card:
///   <SettingsCards cards="settings; help messages about"/>
/// On a pane's root it is the pane, too, and says what the log calls it: screenId="about".
class SettingsCards final : public ui::AbstractWindowContent {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void OnEnable() override;

private:
    void Tap(const std::string& entry);

    std::vector<CardOfEntries> _cards;
    std::string _screenId;               // of a pane, for the log; a page has its own
    std::vector<std::string> _switches;  // their rows
};

}  // namespace screens
