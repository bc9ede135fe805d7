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

/// A setting of the player that a row switches.
struct SwitchRole {
    bool (gameplay::UserProfileManager::*IsOn)() const = nullptr;
    void (gameplay::UserProfileManager::*Set)(bool) = nullptr;
    engine::Event<bool> gameplay::UserProfileManager::*Changed = nullptr;
};

/// What a row does, on whatever screen it stands. One without a role opens its address.
struct EntryRole {
    std::string_view Entry;
    SwitchRole Switch = {};
    void (*Leave)() = nullptr;  // out of the game
    void (*OpenPage)(ui::IWindowsManager& windows) = nullptr;
    std::string_view Pane = {};  // the same page beside the entries of the Me hub; none: it opens the page
    bool (*IsAvailable)() = nullptr;  // none: always there
    std::string_view News = {};       // its entry in NewsCounts
    bool IsLogged = true;             // a tap is an action of its screen
};

/// None for rows that only have an address, or nothing to do.
const EntryRole* FindRole(std::string_view entry);

/// For rows that lead somewhere. Tells the log what was tapped on that screen, then leaves the game if the
/// row does that, once the click was heard. False when it has a page: the screen shows it.
bool LeaveBy(const engine::Tracked& owner, std::string_view entry, std::string_view screenId);

}  // namespace screens
