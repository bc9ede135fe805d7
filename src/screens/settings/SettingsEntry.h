#pragma once

#include "ui/kit/EntryCards.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace screens {

/// A row of the options, the settings, the about page or the Me hub. It looks the same everywhere.
/// EntryRoles.cpp says what it does.
struct SettingsEntry : ui::EntrySettings {
    std::string Url;  // the address that a tap opens outside the game
    /// Other looks for regions with their own privacy laws, by the name of the QuellRegion. A missing picture
    /// or color stays as it is. A look without a text hides the row.
    std::map<std::string, ui::EntryLook, std::less<>> Regions;
    void Fields(engine::Visitor& visit);
};

/// assets/screens/settings/entries.xml
struct SettingsEntries {
    std::vector<SettingsEntry> Entries;
    std::vector<std::string> Hub;  // the cards of the Me hub, whose rows all open something
    void Fields(engine::Visitor& visit);
};

std::shared_ptr<const SettingsEntries> AllEntries();
/// Throws if no entry has this id.
std::shared_ptr<const SettingsEntry> FindEntry(std::string_view id);

/// Makes the rows of a screen. Each text is a card with the ids of its rows: "help messages about". The rows
/// follow the settings: whether they are shown, what is new behind them, and their look in the player's
/// region.
std::vector<ui::EntrySettings> MakeEntries(const std::vector<std::string>& cards);

}  // namespace screens
