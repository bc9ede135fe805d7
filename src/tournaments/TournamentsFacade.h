#pragma once

#include "core/container/Service.h"
#include "engine/run/Routine.h"
#include "services/features/Feature.h"
#include "services/features/ITournamentsFacade.h"
#include "services/modes/LevelListeners.h"
#include "tournaments/TournamentsSettings.h"
#include "tournaments/state/Tournament.h"

#include <memory>
#include <optional>
#include <string>

namespace core {
class LocalStorage;
}
namespace platform {
class IConfigController;
class IQuellAppController;
class ResourcesProvider;
class VNetwork;
}  // namespace platform

namespace services {
class IAwardsInitializer;
class PlayerAvatars;
}  // namespace services

namespace tournaments {

/// The whole feature. Every won level is a point for the tournament that is on; the server places the player
/// among others. Screens draw `Standings()` and tell what the player did.
class TournamentsFacade final : public core::Service<core::LocalStorage,
                                    platform::IConfigController,
                                    platform::IQuellAppController,
                                    platform::ResourcesProvider,
                                    platform::VNetwork,
                                    services::IAwardsInitializer,
                                    services::PlayerAvatars>,
                                public services::ITournamentsFacade,
                                public services::ILevelListener {
public:
    explicit TournamentsFacade(std::shared_ptr<const TournamentsSettings> settings);
    ~TournamentsFacade() override;

    // ---- For the game
    /// Off also when the remote key `tournaments_enabled` has switched it off.
    bool IsEnabled() const override { return _parts != nullptr; }
    bool HasActiveAndVisibleTournament() const override;
    void OnLevelWon(const gameplay::IGameData&) override { OnLevelCompleted(1); }
    /// Within the `core::Deed` of the win.
    void OnLevelCompleted(int score);

    /// Whatever the player's level is, in this run: for screens that are opened by hand.
    void BeginAtOnce() { _beginsAtOnce = true; }

    // ---- What screens draw
    StandingsState Standings() const;
    /// What the player has done and seen of it. None: there is no tournament.
    Tournament* Current() const;
    engine::Event<> Changed;  // any of it
    const TournamentsSettings& Settings() const { return *_settings; }

    // ---- What the player does there
    /// They have come to one of its screens.
    void ScreenSeen();
    /// They look at it, and the server is asked for the latest.
    void Refresh();
    /// They ask how it ended: `WaitingPopup` tells them, even if they have won nothing.
    void AskForResult();
    /// An answer to any question has come. False: it was of no use. What can be shown then, `Standings` says.
    engine::Event<bool> Refreshed;
    /// Once ever.
    bool HasSeenTutorial() const;
    void TutorialSeen();
    /// The banner is in the menu.
    void BannerShown();

    // ---- What the player is called in their own row
    /// Off: nobody chooses a name here.
    bool CanChangeNickname() const;
    std::string Nickname() const;  // empty: none chosen
    void SetNickname(const std::string& name);

    // ---- Popups, in their turn
    /// The first that waits, of those that suit the place.
    std::optional<PopupState> WaitingPopup(services::PopupPlace place) const;
    /// It is on the screen. What it tells the player is theirs from now on, whatever is killed.
    void PopupShown(PopUpType type);
    /// After the last of its pages. The end's popup makes room for the next tournament.
    void PopupClosed(PopUpType type);

private:
    struct Parts;

    void Start(core::LocalStorage& storage,
        platform::IConfigController&,
        platform::IQuellAppController&,
        platform::ResourcesProvider&,
        platform::VNetwork&,
        services::IAwardsInitializer&,
        services::PlayerAvatars&) override;
    void Begin(core::LocalStorage& storage);
    void FollowGame();
    void SignIn();
    bool CanShow() const;
    /// Before that, tournaments don't get in the way of somebody who is learning the game.
    bool HasBegun() const;

    const std::shared_ptr<const TournamentsSettings> _settings;
    engine::RoutineHandle _signIn;
    bool _beginsAtOnce = false;
    std::unique_ptr<Parts> _parts;  // from its start on, unless it is switched off
    services::Feature _game;        // the last member: it ends before what it hands over
};

}  // namespace tournaments
