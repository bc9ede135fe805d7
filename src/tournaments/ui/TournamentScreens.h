#pragma once

#include "core/container/VInitializeBase.h"
#include "services/features/Feature.h"
#include "tournaments/ITournamentScreens.h"
#include "tournaments/TournamentsFacade.h"

#include <string>

namespace tournaments {

/// All windows of the feature, and which of them shows how the tournament stands.
class TournamentScreens final : public core::VInitializeBase, public ITournamentScreens {
public:
    using Dependencies = core::DependsOn<TournamentsFacade>;

    ~TournamentScreens() override;

    bool ShowPopUp(const PopUpState& popUp) override;
    bool Open(const std::string& from) override;
    bool IsOpen() const override;

private:
    void OnInitialize() override;
    /// For `./play --open`: a player who has won a few levels by now.
    void OpenForPlaced();

    TournamentsFacade* _tournaments = nullptr;  // the container owns both, and it longer
    services::Feature _game;                    // the last member: it ends before what it hands over
};

}  // namespace tournaments
