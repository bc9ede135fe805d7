#include "shell/startup/OpenWindow.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/debug/Player.h"
#include "engine/run/App.h"
#include "engine/run/Routine.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "services/Constants.h"
#include "services/modes/IGameModeController.h"
#include "services/popups/PopupHelper.h"
#include "services/rewarded/RewardedFacade.h"
#include "services/scenes/SceneHelper.h"
#include "shell/modes/BaseGameModeStrategy.h"
#include "ui/windows/WindowsManager.h"

#include <algorithm>
#include <functional>

namespace shell {

namespace {

using core::ProjectContext;
namespace ScreenId = services::Constants::ScreenId;

services::IGameModeController& Modes() {
    return *ProjectContext::GetInstance<services::IGameModeController>();
}

void OnMainScreen(const std::function<void()>& then) {
    services::SceneHelper::LoadScene(services::ProjectScenes::Menu, [then] {
        Modes().OpenMainScreen();
        then();
    });
}

void InLevel(const std::function<void(gameplay::GameBoard& board)>& then) {
    constexpr float untilAllHasAppeared = 3;
    BaseGameModeStrategy::StartNextDefaultLevel(false);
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

struct Row {
    std::string_view ScreenId;
    void (*Open)();
    double Appears = 1.5;  // seconds until all of it stands
};
constexpr Row rows[] = {
    {ScreenId::Splash, [] {}, 0.8},
    {ScreenId::MainScreen, [] { OnMainScreen([] {}); }},
    {ScreenId::GameScreen, [] { BaseGameModeStrategy::StartNextDefaultLevel(false); }, 4},
    {ScreenId::WinScreen,
        [] {
            InLevel([](gameplay::GameBoard& board) {
                Modes().OpenWinScreen(Modes().CurrentGame(), board.ResetArrowsAndGetTexture());
            });
        },
        4},
    {"rewarded_popup",
        [] {
            InLevel([](gameplay::GameBoard&) {
                ProjectContext::GetInstance<services::RewardedFacade>()->GetReward(
                    std::string(services::Constants::AdsPlacements::GameOverRewarded), {}, {});
            });
        }},
    {ScreenId::NoInternet, [] { Ask(services::PopupHelper::CreateNoInternetPopupData()); }},
    {ScreenId::SomethingWrong, [] { Ask(services::PopupHelper::CreateSmthWrongPopupData()); }},
};

struct AskedWindow {
    const Row* Window = nullptr;
};

}  // namespace

bool AskForWindow(const std::string& screenId) {
    const auto* row = std::ranges::find(rows, screenId, &Row::ScreenId);
    if (row == std::end(rows)) {
        std::string known;
        for (const Row& each : rows) known += " " + std::string(each.ScreenId);
        engine::Log().Error("no window is called '" + screenId + "'; there are" + known);
        return false;
    }
    engine::Service<AskedWindow>().Window = row;
    return true;
}

bool OpenAskedWindow() {
    const Row* window = engine::Service<AskedWindow>().Window;
    if (window) window->Open();
    return window != nullptr;
}

void LetFirstScreenAppear() {
    constexpr double longest = 30;
    const Row* window = engine::Service<AskedWindow>().Window;
    const auto isOpen = [&] {
        const auto* windows = engine::FindFirst<ui::WindowsManager>();
        const auto* top = windows ? windows->GetTop() : nullptr;
        return top && top->ScreenId() == window->ScreenId;
    };
    engine::Player hands;
    for (double waited = 0; window && !isOpen() && waited < longest; waited += 0.1) hands.Run(0.1);
    hands.Run(window ? window->Appears : 4);
}

}  // namespace shell
