#pragma once

#include "tournaments/TournamentsFacade.h"
#include "ui/windows/WindowContract.h"

#include <memory>
#include <string>

namespace tournaments {

/// A look at the tournament's screens: where the player came from, which is where they go back to.
struct Visit {
    TournamentsFacade* Tournaments = nullptr;
    std::string From;           // for the log
    bool IsAfterLevel = false;  // over the screen after a level; else over the menu
    bool AsksServer = true;     // off: what is shown has just come from there

    void GoBack(std::shared_ptr<ui::IWindowTransition> transition = {}) const;
};

}  // namespace tournaments
