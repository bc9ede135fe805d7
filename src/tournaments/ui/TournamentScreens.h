#pragma once

#include "core/container/Service.h"
#include "services/features/Feature.h"
#include "tournaments/ITournamentScreens.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/ui/TournamentBanner.h"
#include "tournaments/ui/TournamentCards.h"
#include "tournaments/ui/Visit.h"

#include <optional>
#include <string>

namespace tournaments {

/// All that is seen of the feature: banner, cards and windows, and which of them shows how the tournament
/// stands.
class TournamentScreens final : public core::Service<TournamentsFacade>, public ITournamentScreens {
public:
    ~TournamentScreens() override;

    bool ShowPopup(const PopupState& popup) override;
    bool Open(const std::string& from) override { return Open(Visit{_tournaments, from}); }
    bool IsOpen() const override;

private:
    void Start(TournamentsFacade& tournaments) override;
    bool Open(const Visit& visit, const ui::Callback& beforeScreen = {});
    void OpenFromBanner();
    void OpenFromCard(CardKind card);
    void OpenScreen(const Visit& visit, const StandingsState& standings);
    void AskFirst(const Visit& visit);

    TournamentsFacade* _tournaments = nullptr;  // the container owns both, and it longer
    std::optional<TournamentBanner> _banner;
    std::optional<TournamentCards> _cards;
    services::Feature _game;  // the last member: it ends before what it hands over
};

}  // namespace tournaments
