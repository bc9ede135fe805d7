#pragma once

#include "engine/base/Event.h"

#include <string_view>

namespace gameplay {
class UserProfileManager;
}
namespace ui {
class IWindowsManager;
}

namespace screens {

struct SettingsEntry;

/// A setting of the player that a row shows as a switch.
struct SwitchRole {
    bool (gameplay::UserProfileManager::*IsOn)() const = nullptr;
    void (gameplay::UserProfileManager::*Set)(bool) = nullptr;
    engine::Event<bool> gameplay::UserProfileManager::*Changed = nullptr;
};

/// What a tap on a row of the settings does, on any screen. A row without an EntryRole opens its web address.
struct EntryRole {
    std::string_view Entry;
    SwitchRole Switch = {};
    void (*Leave)() = nullptr;  // leaves the game for another app
    void (*OpenPage)(ui::IWindowsManager& windows) = nullptr;
    // The template that shows the same page beside the entries of the Me hub; empty: a tap opens the page.
    std::string_view Pane = {};
    bool (*IsAvailable)() = nullptr;  // whether the row is shown; null: always
    std::string_view News = {};       // the key in NewsCounts for the number on the row's badge
    bool IsLogged = true;             // analytics report a tap as an action of its screen
};

/// What a row does. Null for a row that only has an address, or does nothing.
const EntryRole* FindRole(std::string_view entry);
/// Whether a tap on the row leaves the game or opens a page.
bool LeadsSomewhere(const SettingsEntry& entry);

/// Does what a tap on a row leads to, and reports the tap if its role says so. If the row leaves the game, it
/// does so after the sound of the tap. Returns false if the row has a page: then the screen must show that
/// page.
bool LeaveBy(const engine::Tracked& owner, std::string_view entry, std::string_view screenId);

}  // namespace screens
