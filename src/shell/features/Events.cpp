#include "core/container/ProjectContext.h"
#include "core/serializer/Records.h"
#include "engine/run/Routine.h"
#include "events/core/api/EventsController.h"
#include "events/core/ui/EventPopups.h"
#include "events/core/ui/EventScreens.h"
#include "events/map/MapEvent.h"
#include "events/postcard/PostcardEvent.h"
#include "events/preparation/PreparationEvent.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "services/Constants.h"
#include "services/features/DummyFeatures.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "services/modes/NextLevel.h"
#include "services/popups/ActionSheet.h"
#include "services/scenes/SceneHelper.h"
#include "shell/features/Features.h"
#include "shell/modes/EventsCoreGameModeStrategy.h"
#include "ui/windows/IWindowsManager.h"

#include <set>
#include <utility>

namespace shell {

namespace {

using core::ProjectContext;
using events::EventPlayRequest;
using events::EventsController;
using gameplay::GameProfileManager;

EventsController& Events() {
    return *ProjectContext::GetInstance<EventsController>();
}

/// Counts won levels, and starts those of events.
class EventsAdapterLevels final : public events::IEventsAdapterLevels, public engine::Tracked {
public:
    explicit EventsAdapterLevels(std::set<gameplay::GameMode> accountedModes)
        : _accountedModes(std::move(accountedModes)) {
        core::AllContexts().AddCallback<GameProfileManager>(*this, [this](GameProfileManager& profile) {
            profile.LevelsCompletedCountChanged.Add(*this, [this](std::uint32_t) {
                const std::uint32_t count = CompletedLevelsCount();
                if (std::exchange(_count, count) != count) CompletedLevelsCountChanged.Raise(count);
            });
        });
    }

    std::uint32_t CompletedLevelsCount() const override {
        const auto& profile = *ProjectContext::GetInstance<GameProfileManager>();
        std::uint32_t count = 0;
        for (const auto mode : _accountedModes) count += profile.GetLevelsCompleted(mode);
        return count;
    }

    void RequestLevelStart(const EventPlayRequest& request) override;
    void ForgetLevels(const events::EventType& kind, std::uint32_t event) override;

private:
    void Offer(const std::shared_ptr<EventsCoreGameData>& game) const;
    static void Start(const std::shared_ptr<EventsCoreGameData>& game, bool isAnew);

    std::set<gameplay::GameMode> _accountedModes;
    std::uint32_t _count = 0;
};

/// What the event's package has under the level's name. A universal event may leave it to the game.
std::shared_ptr<gameplay::LevelData> ReadLevel(const EventPlayRequest& request) {
    const auto bytes = Events().PublicApi().Levels.GetBytesFromLevelPack(request, request.LevelId);
    if (bytes) {
        auto level = core::ReadRecord<gameplay::LevelData>(*bytes);
        if (!level || gameplay::ReleaseRules(*level).IsEmpty()) return nullptr;
        return std::make_shared<gameplay::LevelData>(std::move(*level));
    }
    if (request.LevelMode != events::EventLevelMode::Universal) return nullptr;
    auto level = ProjectContext::GetInstance<gameplay::CoreLevelsWrapper>()->LoadNextLevel();
    return level ? std::make_shared<gameplay::LevelData>(std::move(*level)) : nullptr;
}

void EventsAdapterLevels::RequestLevelStart(const EventPlayRequest& request) {
    using events::EventLevelMode;
    if (request.LevelMode == EventLevelMode::Any || request.LevelMode == EventLevelMode::ScorePoints) {
        (void)services::StartNextLevel(false, services::Constants::AdsPlacements::GameStartInterstitial);
        return;
    }
    auto* event = Events().Find(request.EventType, request.EventId);
    if (!event) return;
    const auto level = ReadLevel(request);
    if (!level) {
        event->Packages().ReDownload(events::EventPackageType::Levels, "no level " + request.LevelId);
        events::EventPopups(events::EventFace::Of(*event))
            .ShowAlert(events::EventsAlertPopupType::SomethingWrong);
        return;
    }
    Offer(std::make_shared<EventsCoreGameData>(event->Info().Mode, request, level));
}

/// A level that was begun goes on, unless the event wants the player to be asked.
void EventsAdapterLevels::Offer(const std::shared_ptr<EventsCoreGameData>& game) const {
    const auto look = Events().PublicApi().Ui.GetActionSheetData(game->Request);
    auto& save = ProjectContext::GetInstance<gameplay::GameSaveRegistry>()->GetManager(
        game->GameMode(), game->SaveName());
    if (!look || !save.HasSavedGame()) return Start(game, false);
    auto* button = game->Request.PlayButton.Get();
    ProjectContext::GetInstance<ui::IWindowsManager>()->Open<services::ActionSheetWindowController>(
        {.Anchor = button ? &button->GetNode() : nullptr,
            .Continue = [=] { Start(game, false); },
            .Restart = [=] { Start(game, true); },
            .Feature = look},
        {.IsPopup = true});
}

void EventsAdapterLevels::Start(const std::shared_ptr<EventsCoreGameData>& game, bool isAnew) {
    (void)services::Modes().RequestGameStart(
        game, isAnew, services::Constants::AdsPlacements::GameStartInterstitial);
}

/// The one on the screen is played to its end first, since the board lives on its save.
void EventsAdapterLevels::ForgetLevels(const events::EventType& kind, std::uint32_t event) {
    using services::SceneHelper;
    const auto forget = [mode = kind.Info().Mode, event] {
        ProjectContext::GetInstance<gameplay::GameSaveRegistry>()->ClearAll(mode, std::to_string(event));
    };
    const auto isPlaying = [] { return SceneHelper::CurrentScene() == services::ProjectScenes::Game; };
    if (!isPlaying()) return forget();
    engine::Run(*this, [=]() -> engine::Routine {
        co_await engine::Until([=] { return !isPlaying(); });
        forget();
    });
}

class EventsAdapterUi final : public events::IEventsAdapterUi {
public:
    void OpenStartScreen() override { services::Modes().Current().OpenMainScreen(); }
    void ReturnToWinScreen() override { services::Modes().Current().ReturnToWinScreen(nullptr); }
};

}  // namespace

void JoinEvents(core::ContextBase& game) {
    using services::IEventsCoreFacade;
    const auto settings = SettingsOf<events::EventsSettings>("events");
    if (!settings) {
        game.Bind<IEventsCoreFacade>(std::make_unique<services::DummyEventsCoreFacade>());
        return;
    }
    std::vector<std::unique_ptr<events::EventType>> kinds;
    kinds.push_back(std::make_unique<events::preparation::PreparationEvent>());
    kinds.push_back(std::make_unique<events::postcard::PostcardEvent>());
    kinds.push_back(std::make_unique<events::map::MapEvent>());

    std::set accountedModes(settings->AccountedModes.begin(), settings->AccountedModes.end());
    for (const auto& kind : kinds) {
        if (settings->Of(kind->Info().Name).CountsOwnLevels) accountedModes.insert(kind->Info().Mode);
    }
    game.Bind<IEventsCoreFacade, EventsController>(std::make_unique<EventsController>(events::EventsSetup{
        .Settings = settings,
        .Kinds = std::move(kinds),
        .Levels = std::make_unique<EventsAdapterLevels>(std::move(accountedModes)),
        .Ui = std::make_unique<EventsAdapterUi>(),
        .MakeMode =
            [](EventsController& events) { return std::make_unique<EventsCoreGameModeStrategy>(events); },
    }));
    game.Bind(std::make_unique<events::EventScreens>());
}

}  // namespace shell
