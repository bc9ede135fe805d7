#pragma once

#include "dailychallenge/state/DailyChallengeGameData.h"
#include "engine/base/Ref.h"
#include "services/modes/ResultLook.h"

namespace engine {
class Node;
}

namespace ui {
class Flight;
}

namespace dailychallenge {

class DailyChallengeFacade;

/// The screens after a day's level, won and lost.
class DailyResults final : public engine::Tracked {
public:
    explicit DailyResults(DailyChallengeFacade& game) : _game(game) {}

    /// A won level's star flies on into the calendar; a lost one's is as full as the board was clear, and the
    /// player may begin anew.
    services::ResultLook LookOf(const DailyChallengeGameData& level, std::function<void()> restart);
    void Report(const DailyChallengeGameData& level) const;

    /// 14 August.
    static std::string TitleOf(engine::Date day);

private:
    void MakeWon(services::ResultLook& look, const DailyChallengeGameData& level);
    void MakeLost(
        services::ResultLook& look, const DailyChallengeGameData& level, std::function<void()> restart);
    void OpenCalendar();

    DailyChallengeFacade& _game;
    engine::Ref<engine::Node> _star;
    engine::Ref<ui::Flight> _flight;  // of the star, until it has landed
};

}  // namespace dailychallenge
