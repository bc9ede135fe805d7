#include "shell/startup/OpenWindow.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/debug/Player.h"
#include "engine/net/Http.h"
#include "engine/run/App.h"
#include "engine/run/Routine.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "screens/hub/MeHub.h"
#include "screens/rateus/RateUsUiAdapter.h"
#include "screens/settings/SettingsWindows.h"
#include "services/Constants.h"
#include "services/features/ScreensToOpen.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "services/modes/NextLevel.h"
#include "services/popups/ActionSheet.h"
#include "services/popups/PopupHelper.h"
#include "services/rewarded/RewardedFacade.h"
#include "ui/popups/BusyOverlay.h"
#include "ui/windows/WindowsManager.h"

#include <chrono>
#include <functional>
#include <set>
#include <thread>
#include <utility>

namespace shell {

namespace {

using core::ProjectContext;
using services::Modes;
using services::OnMainScreen;
namespace ScreenId = services::Constants::ScreenId;

void InLevel(const std::function<void(gameplay::GameBoard& board)>& then) {
    constexpr float untilAllHasAppeared = 3;
    (void)services::StartNextLevel(false);
    engine::Run(engine::App::Current(), [then]() -> engine::Routine {
        co_await engine::Until([] { return engine::FindFirst<gameplay::GameBoard>() != nullptr; });
        co_await engine::Seconds(untilAllHasAppeared);
        if (auto* board = engine::FindFirst<gameplay::GameBoard>()) then(*board);
    });
}

void Ask(const ui::QuellPopupData& question) {
    OnMainScreen([question] {
        ProjectContext::GetInstance<ui::IWindowsManager>()->Open<ui::QuellPopupController>(
            question, {.IsPopup = true});
    });
}

ui::IWindowsManager& Windows() {
    return *ProjectContext::GetInstance<ui::IWindowsManager>();
}

template <class Page>
void OpenOver() {
    OnMainScreen([] { ui::OpenPage<Page>(Windows()); });
}

struct AskedWindow : engine::Tracked {
    std::string ScreenId;
    const services::ScreenToOpen* Screen = nullptr;  // null until the window is being opened
    std::set<std::string> Opened;  // the screen ids of all windows that have been open so far
};

}  // namespace

void AddGameScreens(services::ScreensToOpen& screens) {
    const auto id = [](std::string_view text) { return std::string(text); };
    // Nothing opens the splash, because the game begins with it. It stays if `--open` asks for it.
    screens.Add({id(ScreenId::Splash), [] {}});
    screens.Add({id(ScreenId::MainScreen), [] { OnMainScreen([] {}); }});
    screens.Add({id(ScreenId::GameScreen), [] { (void)services::StartNextLevel(false); }, 4});
    screens.Add({id(ScreenId::WinScreen),
        [] {
            InLevel([](gameplay::GameBoard& board) {
                Modes().Current().OpenWinScreen(Modes().CurrentGame(), board.ResetArrowsAndGetTexture());
            });
        },
        4});
    screens.Add({"rewarded_popup", [] {
                     InLevel([](gameplay::GameBoard&) {
                         ProjectContext::GetInstance<services::RewardedFacade>()->GetReward(
                             std::string(services::Constants::AdsPlacements::GameOverRewarded), {}, {});
                     });
                 }});
    screens.Add({id(ScreenId::Options), &OpenOver<screens::OptionsWindowController>});
    screens.Add({id(ScreenId::Settings), &OpenOver<screens::SettingsWindowController>});
    screens.Add({id(ScreenId::About), &OpenOver<screens::AboutWindowController>});
    screens.Add({.ScreenId = "settings_all",
        .Open = &OpenOver<screens::LegacySettingsWindowController>,
        .WindowId = id(ScreenId::Settings)});
    screens.Add({id(ScreenId::MeTab),
        [] { OnMainScreen([] { ProjectContext::GetInstance<screens::MeHub>()->Open(); }); }});
    screens.Add(
        {id(ScreenId::SelectDifficulty), [] {
             OnMainScreen([] {
                 constexpr float untilButtonStands = 0.5f;
                 core::InvokeAction(
                     engine::App::Current(),
                     [] {
                         const auto play = [] { (void)services::StartNextLevel(false); };
                         Windows().Open<services::ActionSheetWindowController>(
                             {.Anchor = engine::FindShown("start"), .Continue = play, .Restart = play},
                             {.IsPopup = true});
                     },
                     untilButtonStands);
             });
         }});
    screens.Add({id(ScreenId::BusyScreen),
        [] { OnMainScreen([] { Windows().Open<ui::BusyOverlayWindowController>({.IsPopup = true}); }); }});
    using services::RateUsAnalytics::Placement;
    screens.Add({"rate_us",
        [] { OnMainScreen([] { screens::RateUsUiAdapter().OpenRateWindow(Placement::core); }); }});
    screens.Add({"rate_us_filtered", [] {
                     OnMainScreen([] {
                         screens::RateUsUiAdapter().OpenFilteredRateWindow(
                             Placement::core, services::RateUsNoButtonMode::OpenFeedbackPopup);
                     });
                 }});
    screens.Add(
        {"rate_us_feedback", [] { OnMainScreen([] { screens::RateUsUiAdapter().OpenFeedbackWindow(); }); }});
    screens.Add({id(ScreenId::NoInternet), [] { Ask(services::PopupHelper::CreateNoInternetPopupData()); }});
    screens.Add(
        {id(ScreenId::SomethingWrong), [] { Ask(services::PopupHelper::CreateSmthWrongPopupData()); }});
}

void AskForWindow(std::string screenId) {
    auto& asked = engine::Singleton<AskedWindow>();
    asked.ScreenId = std::move(screenId);
    ui::WindowsManager::Static().OpenWindow.Add(
        asked, [&asked](ui::IWindowController& window, ui::IWindowsManager&) {
            asked.Opened.insert(window.ScreenId());
        });
}

bool IsAsked(std::string_view screenId) {
    return engine::Singleton<AskedWindow>().ScreenId == screenId;
}

bool OpenAskedWindow() {
    auto& asked = engine::Singleton<AskedWindow>();
    if (asked.ScreenId.empty()) return false;
    const auto& screens = *ProjectContext::GetInstance<services::ScreensToOpen>();
    asked.Screen = screens.Find(asked.ScreenId);
    if (!asked.Screen) {
        std::string known;
        for (const auto& each : screens.All()) known += " " + each.ScreenId;
        engine::Log().Error("no window is called '" + asked.ScreenId + "'; there are" + known +
                            ", and the galleries of src/gallery/README.md");
        return false;
    }
    asked.Screen->Open();
    return true;
}

bool LetFirstScreenAppear() {
    constexpr double longest = 30;
    const auto& asked = engine::Singleton<AskedWindow>();
    // Whether the window was opened. Other windows may be above it by now, such as the gifts of a won level.
    const auto isOpen = [&] {
        const bool hasOtherId = asked.Screen && !asked.Screen->WindowId.empty();
        return asked.ScreenId.empty() ||
               asked.Opened.contains(hasOtherId ? asked.Screen->WindowId : asked.ScreenId);
    };
    engine::Player hands;
    for (double waited = 0; !isOpen() && waited < longest;) {
        // Servers need real time. So the game's clock isn't faster than real time while a request is open.
        const bool isAsking = engine::RequestsUnderWay() > 0;
        const double step = isAsking ? 0.02 : 0.1;
        hands.Run(step);
        if (isAsking) std::this_thread::sleep_for(std::chrono::duration<double>(step));
        waited += step;
    }
    hands.Run(asked.Screen ? asked.Screen->Appears : 4);
    return isOpen();
}

}  // namespace shell
