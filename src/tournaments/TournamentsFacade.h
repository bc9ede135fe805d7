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

namespace awards {
struct AwardEvent;
}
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

/// The whole feature. Every won level is a point in the present tournament, and the server ranks the player
/// among others. Screens draw `Standings()` and report what the player does.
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

    // ---- What the game asks and reports
    /// False if the remote key `tournaments_enabled` has switched the feature off.
    bool IsEnabled() const override { return _parts != nullptr; }
    bool HasActiveAndVisibleTournament() const override;
    void OnLevelCompleted(int score) override;
    void SetScoreGroup(int group) override;
    bool IsBannerShown() const override;
    void SetIsBannerAllowed(bool isAllowed) override;
    bool IsBannerAllowed() const { return _isBannerAllowed; }
    /// Raised for each medal that the player gets. It isn't in `ITournamentsFacade`, because services don't
    /// know awards.
    engine::Event<const awards::AwardEvent&> ApplyReward;
    /// In a game that had tournaments before this module, its file in `shell/features` sets this before the
    /// services start. See also `MigrateToTournamentsModule`.
    GetLegacyProgress LegacyProgressGetter;

    // ---- The levels of all modes
    void OnLevelStarted(const gameplay::IGameData&) override { _isLevelCounted = false; }
    void OnLevelWon(const gameplay::IGameData&) override;

    // ---- What screens draw
    StandingsState Standings() const;
    /// The present tournament, with what the player has done and seen in it. Null if there is none.
    Tournament* Current() const;
    engine::Event<> Changed;  // raised after any change of the standings
    const TournamentsSettings& Settings() const { return *_settings; }

    // ---- What the player does on the screens
    /// The player has opened one of the tournament's screens.
    void ScreenSeen();
    /// The player looks at the standings: asks the server for the latest ones. Does nothing while `IsAsking`.
    void Refresh();
    bool IsAsking() const;
    /// The player asks how the tournament ended: `WaitingPopup` shows the result even if the player has won
    /// nothing.
    void AskForResult();
    /// Raised when the server has answered or failed to answer; false if there was no usable answer.
    /// `Standings` says what can be shown.
    engine::Event<bool> Refreshed;
    /// Whether the player has seen the tutorial. It is shown once only.
    bool HasSeenTutorial() const;
    void TutorialSeen();
    /// The banner has appeared in the menu.
    void BannerShown();

    // ---- The player's name in the standings
    /// False if the player can't choose a name. It stays the same during a run.
    bool CanChangeNickname() const { return _canChangeNickname; }
    std::string Nickname() const;  // empty: the player has chosen no name
    void SetNickname(const std::string& name);

    // ---- Popups, in their turn
    /// The first waiting popup that may open on this screen: the menu or the win screen.
    std::optional<PopupState> WaitingPopup(services::PopupPlace place) const;
    /// Call this when a popup has opened. What it gives the player is saved at once, in case the game is
    /// killed.
    void PopupShown(PopUpType type);
    /// Call this when the player has closed the last page of a popup. After the result, the next tournament
    /// begins.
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
    void AddPoints(int score);

    const std::shared_ptr<const TournamentsSettings> _settings;
    engine::RoutineHandle _signIn;
    bool _canChangeNickname = false;
    int _scoreGroup = -1;
    bool _isLevelCounted = false;  // the mode has given the points of the level in play
    bool _isBannerAllowed = true;
    std::unique_ptr<Parts> _parts;  // exists after the start, unless the feature is switched off
    services::Feature _game;        // what this object adds to the game; last, so that it is removed first
};

}  // namespace tournaments
