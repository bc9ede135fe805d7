#pragma once

#include "core/container/IFeature.h"
#include "engine/base/Event.h"

#include <string>

namespace services {

/// The game's interface to tournaments. A service that needs this one, see core::Service, may ask and call it
/// from the start.
class ITournamentsFacade : public core::IFeature {
public:
    virtual bool HasActiveAndVisibleTournament() const = 0;

    /// Gives the player points. Each won level is one point without this call. A mode whose levels are worth
    /// more or less calls it inside the `core::Deed` of the win, before `BaseGameModeStrategy` counts the
    /// level: then these are all points of that level.
    virtual void OnLevelCompleted(int score) = 0;
    /// For games that group their players, such as by skill: the player's group, from 1. The server hears of
    /// it with the next request.
    virtual void SetScoreGroup(int group) = 0;

    // ---- How the player fares
    /// Raised once for each tournament, with its id: the player has a first point in the standings.
    engine::Event<std::string> OnBecameTournamentParticipant;
    /// Raised once for each tournament in which the player had points, when its result arrives: with its id
    /// and the player's place on the first board, from 0.
    engine::Event<std::string, int> OnTournamentFinished;
    /// Raised when the player has signed out. All that was known of their tournament is gone by then.
    engine::Event<> UserChanged;

    // ---- The banner in the menu
    /// Whether a tournament's banner has ever appeared on this device.
    virtual bool IsBannerShown() const = 0;
    engine::Event<> OnBannerHasBeenShown;  // raised when that happens
    /// False takes the banner out of the menu until it is allowed again.
    virtual void SetIsBannerAllowed(bool isAllowed) = 0;
};

}  // namespace services
