#pragma once

#include "core/container/Service.h"
#include "engine/run/Routine.h"
#include "services/deeplinks/DeeplinkHandler.h"
#include "services/features/Feature.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/ui/TournamentBanner.h"
#include "tournaments/ui/TournamentCards.h"
#include "tournaments/ui/Visit.h"

#include <optional>
#include <string>

namespace tournaments {

/// All that is seen of the feature: banner, cards, popups and windows, and which of them shows how the
/// tournament stands.
class TournamentScreens final : public core::Service<TournamentsFacade>,
                                public services::IDeeplinkController {
public:
    /// Calibration, standings or the result: what the player should see now. `from` is for the log: the
    /// screen they came from, or "deeplink". False: nothing was opened.
    bool Open(const std::string& from) { return Open(Visit{_tournaments, from}); }
    bool TryOpenDeeplink(const std::string& deeplink) override;

private:
    void Start(TournamentsFacade& tournaments) override;
    bool ShowWaiting(services::PopupPlace place, bool isInvitation) const;
    /// Calibration or standings are open.
    bool IsOpen() const;
    bool Open(const Visit& visit, const ui::Callback& beforeScreen = {});
    void OpenFromBanner();
    void OpenFromCard(CardKind card);
    void OpenScreen(const Visit& visit, const StandingsState& standings);
    void AskFirst(const Visit& visit);

    TournamentsFacade* _tournaments = nullptr;  // the container owns both, and it longer
    std::optional<TournamentBanner> _banner;
    std::optional<TournamentCards> _cards;
    engine::RoutineHandle _asking;  // behind the loading screen
    services::Feature _game;        // the last member: it ends before what it hands over
};

}  // namespace tournaments
