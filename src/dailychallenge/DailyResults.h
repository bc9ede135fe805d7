#pragma once

#include "dailychallenge/state/DailyChallengeGameData.h"
#include "engine/base/Ref.h"
#include "services/modes/ResultLook.h"

namespace engine {
class Node;
}

namespace dailychallenge {

class DailyChallengeFacade;

/// The screens after a day's level, won and lost.
class DailyResults final : public engine::Tracked {
public:
    explicit DailyResults(DailyChallengeFacade& game) : _game(game) {}

    /// Its star flies on into the calendar.
    services::ResultLook Won(const DailyChallengeGameData& level);
    /// Its star is as full as the board was clear.
    services::ResultLook Lost(const DailyChallengeGameData& level, std::function<void()> restart);

    void ReportWon(const DailyChallengeGameData& level) const;
    void ReportLost(const DailyChallengeGameData& level) const;

    /// 14 August.
    static std::string TitleOf(engine::Date day);

private:
    services::ResultLook WithStar(float progress);
    void OpenCalendar(bool withStar);

    DailyChallengeFacade& _game;
    engine::Ref<engine::Node> _star;
};

}  // namespace dailychallenge
