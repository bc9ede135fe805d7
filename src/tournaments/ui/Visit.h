#pragma once

#include "tournaments/TournamentsFacade.h"
#include "ui/windows/WindowContract.h"

#include <memory>
#include <string>

namespace tournaments {

/// The screen where the player is, as analytics name it. Empty if there is none.
std::string TopScreen();

/// How the player came to the tournament's screens. The back button leads to the same place.
struct Visit {
    TournamentsFacade* Tournaments = nullptr;
    std::string From;           // the screen from which the player came, as analytics name it
    bool IsAfterLevel = false;  // a card on the screen after a level has opened it, and it goes back there
    bool IsBackToWinScreen = false;  // goes back there, too, but looks as it does above the menu
    std::shared_ptr<ui::IWindowTransition> Transition = {};  // null: the windows' own animations
    bool AsksServer = true;  // false: the standings are from the server's last answer, which has just arrived

    void GoBack(std::shared_ptr<ui::IWindowTransition> transition = {}) const;
};

}  // namespace tournaments
