#include "dailychallenge/state/PlayButton.h"

#include "core/container/ProjectContext.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/reports/DailyPopups.h"
#include "dailychallenge/server/DailyDelivery.h"
#include "dailychallenge/server/DailyLevels.h"
#include "dailychallenge/state/DailyChallengeGameData.h"
#include "dailychallenge/state/DailyProgress.h"
#include "engine/net/Reachability.h"
#include "engine/scene/Node.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "services/modes/IGameModeController.h"
#include "services/popups/ActionSheet.h"

namespace dailychallenge {

PlayButton::PlayButton(DailyProgress& progress, DailyLevels& levels, DailyDelivery& delivery)
    : _progress(progress), _levels(levels), _delivery(delivery) {
    delivery.PackCame.Add(*this, [this] {
        if (!_wanted || !_levels.IsHere(_wanted->Day)) return;
        const Wanted wanted = *_wanted;
        StopWaiting();
        DailyChallengeFacade::PlayClick();  // as if the player had tapped again
        Press(wanted.Day, wanted.Source, wanted.Button);
    });
    delivery.Answered.Add(*this, [this] {
        if (_wanted && !_levels.IsKnown(_wanted->Day)) GiveUp(_delivery.WhyNothing());
    });
    delivery.Failed.Add(*this, [this](const DailyFile* pack) {
        if (_wanted && (!pack || _levels.IsIn(_wanted->Day, *pack))) GiveUp(_delivery.WhyNothing());
    });
}

void PlayButton::Press(engine::Date day, PlayClickSource source, engine::Ref<engine::Node> button) {
    if (_wanted || !_progress.IsOpen(day)) return;
    const Wanted wanted{day.Midnight(), source, button};
    if (_levels.IsHere(day) && TryStart(wanted)) return;
    // If the pack was damaged, it has been deleted, and a download may help. If the pack is fine but doesn't
    // have this day, a download doesn't help.
    if (_levels.IsHere(day)) return GiveUp(PopupReason::no_content);
    if (engine::IsOffline()) return Tell(PopupReason::no_internet);
    _wanted = wanted;
    Changed.Raise();
    _delivery.Hurry();
}

bool PlayButton::TryStart(const Wanted& wanted) {
    const auto level = _levels.Find(wanted.Day);
    if (!level) return false;
    auto game = std::make_shared<DailyChallengeGameData>(wanted.Day, wanted.Source, level);
    game->SetLevelProgress(_progress.Of(wanted.Day));
    if (!wanted.Button || !WasBegun(*game)) return services::Modes().RequestGameStart(game, false).Ok();
    services::OfferBegunLevel(game, {.Anchor = wanted.Button});
    return true;
}

bool PlayButton::WasBegun(const DailyChallengeGameData& game) const {
    const float progress = _progress.Of(game.Date);
    if (progress > 0 && progress < 1) return true;
    auto& saves = *core::ProjectContext::GetInstance<gameplay::GameSaveRegistry>();
    return progress == 1 && saves.GetManager(game.GameMode(), game.SaveName()).HasSavedGame();
}

void PlayButton::StopWaiting() {
    if (!_wanted) return;
    _wanted.reset();
    Changed.Raise();
}

void PlayButton::GiveUp(PopupReason why) {
    StopWaiting();
    Analytics.Send("dc_no_content", {why});
    Tell(why);
}

}  // namespace dailychallenge
