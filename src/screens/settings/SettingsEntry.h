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

/// The rows of a card by their ids, in their order: "help messages about".
using CardOfEntries = engine::Key<SettingsEntry>;

/// The content of assets/screens/settings/entries.xml.
struct SettingsEntries {
    std::vector<SettingsEntry> Entries;
    std::vector<CardOfEntries> Hub;  // the cards of the Me hub; a tap on any of their rows opens something
    /// Whether the hub still shows the pane that was open when the player left it for another window.
    bool HubKeepsPane = true;
    void Fields(engine::Visitor& visit);
};

std::shared_ptr<const SettingsEntries> AllEntries();
/// The entry with this id. Throws if there is none.
std::shared_ptr<const SettingsEntry> FindEntry(std::string_view id);

/// Makes the rows for a screen. Each row knows when it is shown, what is new on its page and how it looks in
/// the player's region.
std::vector<ui::EntrySettings> MakeEntries(const std::vector<CardOfEntries>& cards);

}  // namespace screens
