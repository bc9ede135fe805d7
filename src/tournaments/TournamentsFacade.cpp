#include "tournaments/TournamentsFacade.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "core/storage/Deed.h"
#include "platform/config/IConfigController.h"
#include "platform/native/IQuellAppController.h"
#include "tournaments/TournamentCycle.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/server/TournamentPackage.h"
#include "tournaments/server/TournamentServer.h"
#include "tournaments/state/LatestReply.h"
#include "tournaments/state/OldTournaments.h"
#include "tournaments/state/WonLevels.h"

#include <utility>

namespace tournaments {

using core::ProjectContext;

namespace {

bool RemoteSwitch(const char* key, bool otherwise) {
    return ProjectContext::GetInstance<platform::IConfigController>()->GetConfigValue(
               key, otherwise ? 1 : 0) == 1;
}

}  // namespace

/// The parts of the feature. Each part uses only the parts before it.
struct TournamentsFacade::Parts {
    Parts(const TournamentsSettings& settings, core::LocalStorage& storage, const GetLegacyProgress& legacy)
        : Storage(storage), Old(storage), Common(storage, ModuleFolder, "persistent_data"),
          Ui(storage, ModuleFolder, "ui_data"), Won(storage, Clock), Latest(storage),
          Server(settings, storage, Common, Clock, Won, Latest), Package(storage, settings.BannerType),
          Cycle(settings, storage, Clock, Won, Latest, Server, Package, legacy) {}

    core::LocalStorage& Storage;
    OldTournaments Old;
    core::SavedRecord<CommonPersistentData> Common;
    core::SavedRecord<TournamentsUiData> Ui;
    TournamentClock Clock;
    WonLevels Won;
    LatestReply Latest;
    TournamentServer Server;
    TournamentPackage Package;
    TournamentCycle Cycle;
};

TournamentsFacade::TournamentsFacade(std::shared_ptr<const TournamentsSettings> settings)
    : _settings(std::move(settings)) {}
TournamentsFacade::~TournamentsFacade() = default;

void TournamentsFacade::Start(core::LocalStorage& storage,
    platform::IConfigController&,
    platform::IQuellAppController&,
    platform::ResourcesProvider&,
    platform::VNetwork&,
    services::IAwardsInitializer&,
    services::PlayerAvatars&) {
    if (RemoteSwitch("tournaments_enabled", Settings().IsTournamentsEnabled)) Begin(storage);
    SetInitialized();
}

void TournamentsFacade::Begin(core::LocalStorage& storage) {
    _canChangeNickname = RemoteSwitch("tournaments_change_nickname_enabled", false);
    _parts = std::make_unique<Parts>(Settings(), storage, LegacyProgressGetter);
    _parts->Server.SetScoreGroup(_scoreGroup);
    _parts->Cycle.Changed.Add(*this, [this] { Changed.Raise(); });
    _parts->Cycle.BecameParticipant.Add(
        *this, [this](const std::string& id) { OnBecameTournamentParticipant.Raise(id); });
    _parts->Cycle.Finished.Add(
        *this, [this](const std::string& id, int place) { OnTournamentFinished.Raise(id, place); });
    _parts->Cycle.MedalGiven.Add(
        *this, [this](const awards::AwardEvent& award) { ApplyReward.Raise(award); });
    _parts->Server.SignedOut.Add(*this, [this] { UserChanged.Raise(); });
    _parts->Server.Answered.Add(*this, [this](bool isFresh) {
        if (isFresh) Refreshed.Raise(true);
    });
    _parts->Server.Failed.Add(*this, [this] { Refreshed.Raise(false); });
    _game.AddLevelListener(*this);
    FollowGame();
}

void TournamentsFacade::FollowGame() {
    auto& app = *ProjectContext::GetInstance<platform::IQuellAppController>();
    app.SessionStateChanged.Add(*this, [this](platform::QuellSessionState state) {
        if (state == platform::QuellSessionState::started) SignIn();
    });
    app.AppStateChanged.Add(*this, [this](platform::QuellAppState state) {
        if (state == platform::QuellAppState::foreground) _parts->Server.AskForTime();
    });
    _parts->Storage.UserDataRemoved.Add(*this, [this] {
        _parts->Server.SignOut();
        core::DelayFrames(*this, [this] {  // all records are deleted by then, and this is a new player
            _parts->Common->ModuleVersion = ModuleVersion;
            _parts->Common.SaveLater();
            SignIn();
        });
    });
    SignIn();
}

/// The player's id may arrive some time after the start. Until then the data are kept, because it may still
/// be the same player. If it is another player, the request for the earlier player must end first: levels
/// that are sent twice would count twice.
void TournamentsFacade::SignIn() {
    _signIn = engine::Run(*this, [this]() -> engine::Routine {
        auto& app = *ProjectContext::GetInstance<platform::IQuellAppController>();
        auto& server = _parts->Server;
        const auto mayBegin = [&] {
            return !app.Vuid().empty() && (!server.IsBusy() || server.Player() == app.Vuid());
        };
        while (!mayBegin()) co_await engine::RealSeconds(0.5f);
        server.SignIn(app.Vuid());
    });
}

Tournament* TournamentsFacade::Current() const {
    return _parts ? _parts->Cycle.Current() : nullptr;
}

// ---- What the game asks and reports

bool TournamentsFacade::CanShow() const {
    return _parts && _parts->Cycle.CanShow();
}

bool TournamentsFacade::HasActiveAndVisibleTournament() const {
    const auto* current = Current();
    return current && !current->Info().IsSilent && current->IsOn();
}

void TournamentsFacade::OnLevelWon(const gameplay::IGameData&) {
    if (!std::exchange(_isLevelCounted, false)) AddPoints(1);
}

void TournamentsFacade::OnLevelCompleted(int score) {
    _isLevelCounted = true;
    AddPoints(score);
}

void TournamentsFacade::AddPoints(int score) {
    if (!_parts || score < 0) return;
    const core::Deed win(_parts->Storage);
    _parts->Won.Add(score, _parts->Server.Player());
    if (auto* current = Current()) current->AddPoints(score);
    // The level is sent only after the win is saved. If the game is killed before that, the player wins the
    // level again, and it must not count twice.
    win.WhenSafe(*this, [this] { _parts->Server.Ask(RequestReason::game); });
    Changed.Raise();
}

void TournamentsFacade::SetScoreGroup(int group) {
    _scoreGroup = group;
    if (_parts) _parts->Server.SetScoreGroup(group);
}

bool TournamentsFacade::IsBannerShown() const {
    return _parts && _parts->Ui->IsBannerShown;
}

void TournamentsFacade::SetIsBannerAllowed(bool isAllowed) {
    if (std::exchange(_isBannerAllowed, isAllowed) != isAllowed) Changed.Raise();
}

// ---- What screens draw

StandingsState TournamentsFacade::Standings() const {
    if (!CanShow()) return {};
    StandingsState state = Current()->ToState();
    state.Look = _parts->Package.Look();
    return state;
}

// ---- What the player does on the screens

void TournamentsFacade::ScreenSeen() {
    if (auto* current = Current()) current->ScreenSeen();
}

void TournamentsFacade::Refresh() {
    if (_parts) _parts->Server.Ask(RequestReason::click);
}

bool TournamentsFacade::IsAsking() const {
    return _parts && _parts->Server.IsBusy();
}

void TournamentsFacade::AskForResult() {
    if (_parts) _parts->Cycle.WantResult();
}

bool TournamentsFacade::HasSeenTutorial() const {
    return _parts && _parts->Ui->IsTutorialShown;
}

void TournamentsFacade::TutorialSeen() {
    if (!_parts || std::exchange(_parts->Ui->IsTutorialShown, true)) return;
    _parts->Ui.SaveLater();
}

void TournamentsFacade::BannerShown() {
    if (auto* current = Current()) current->Note(OncePerTournament::BannerShowed);
    if (!_parts || std::exchange(_parts->Ui->IsBannerShown, true)) return;
    _parts->Ui.SaveLater();
    OnBannerHasBeenShown.Raise();
}

// ---- The player's name

std::string TournamentsFacade::Nickname() const {
    return _parts ? _parts->Common->UserNickname : "";
}

void TournamentsFacade::SetNickname(const std::string& name) {
    if (const auto* current = Current()) current->ReportNameChange();
    if (!_parts || name == Nickname()) return;
    _parts->Common->UserNickname = name;
    _parts->Common.SaveLater();
    Changed.Raise();
}

// ---- Popups

std::optional<PopupState> TournamentsFacade::WaitingPopup(services::PopupPlace place) const {
    if (!CanShow()) return std::nullopt;
    const Tournament& current = *Current();
    const bool isMenu = place == services::PopupPlace::MainScreen;
    if (isMenu && _parts->Cycle.IsResultWaiting()) {
        return PopupState{PopUpType::EventEnded, Standings(), current.Medals(), current.Avatars()};
    }
    if (current.OwesCalibrationPassed()) return PopupState{PopUpType::CalibrationPassed, Standings(), {}, {}};
    const bool isInvited = current.Phase() == Phase::Running && !current.IsNewlyPlaced() &&
                           !current.Has(OncePerTournament::IsPromoPopupShown) && !current.HasVisitedScreen();
    if (isMenu && isInvited) return PopupState{PopUpType::Promo, Standings(), {}, {}};
    return std::nullopt;
}

void TournamentsFacade::PopupShown(PopUpType type) {
    auto* current = Current();
    if (!current) return;
    switch (type) {
    case PopUpType::CalibrationPassed:
        return current->CalibrationPassedTold();
    case PopUpType::Promo:
        current->Note(OncePerTournament::IsPromoPopupShown);
        return;
    case PopUpType::EventEnded:
        return _parts->Cycle.ResultShown();
    }
}

void TournamentsFacade::PopupClosed(PopUpType type) {
    if (_parts && type == PopUpType::EventEnded) _parts->Cycle.ResultClosed();
}

}  // namespace tournaments
