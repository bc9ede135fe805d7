#pragma once

#include "ui/kit/EntryCards.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace screens {

/// A row of options, settings, about or the Me hub. It looks the same on each of them; what it does stands in
/// EntryRoles.cpp.
struct SettingsEntry : ui::EntrySettings {
    std::string Url;  // what a tap opens outside the game
    /// Where the player's privacy law wants other words: by the name of the QuellRegion. A picture or color
    /// that is left out stays; one without a text takes the row away.
    std::map<std::string, ui::EntryLook, std::less<>> Regions;
    void Fields(engine::Visitor& visit);
};

/// The rows of a card by their ids, in their order: "help messages about".
using CardOfEntries = engine::Key<SettingsEntry>;

/// assets/screens/settings/entries.xml
struct SettingsEntries {
    std::vector<SettingsEntry> Entries;
    std::vector<CardOfEntries> Hub;  // its rows lead somewhere
    void Fields(engine::Visitor& visit);
};

std::shared_ptr<const SettingsEntries> AllEntries();
/// Throws when there is none of that id.
std::shared_ptr<const SettingsEntry> FindEntry(std::string_view id);

/// Rows for a screen. They know when they are there, what is new behind them and how they look in the
/// player's region.
std::vector<ui::EntrySettings> MakeEntries(const std::vector<CardOfEntries>& cards);

}  // namespace screens
