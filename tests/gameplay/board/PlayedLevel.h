#pragma once

#include "core/RegisterTypes.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/device/Device.h"
#include "engine/plugins/Haptics.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "gameplay/HapticController.h"
#include "gameplay/RegisterTypes.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/board/GameController.h"
#include "gameplay/board/GameDataProgressTracker.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "gameplay/records/LevelDataDummy.h"
#include "gameplay/records/StorageCare.h"
#include "gameplay/records/UserProfileManager.h"
#include "tests/core/TestServices.h"
#include "tests/gameplay/TestAppController.h"
#include "ui/RegisterTypes.h"
#include "ui/sound/PlaybackController.h"

#include <string>

namespace gameplay {

/// A level on a board as wide as the screen, with the services that the board needs. This class also takes
/// the place of the level's window and game mode. It writes down their calls, the vibrations and the sounds.
class PlayedLevel final : public engine::Tracked, public ILevelOutcome, public ILevelWindow {
public:
    struct Options {
        std::string Device = "phone";
        std::string Data;  // a folder with saved data; empty: a new player
        LevelData Level = LevelDataDummy(LevelDifficulty::Easy);
        double Wait = 4;     // seconds until the whole level has appeared
        std::string Assets;  // a folder whose files replace the game's own
    };
    PlayedLevel() : PlayedLevel(Options()) {}
    explicit PlayedLevel(const Options& options) : App({.Device = options.Device, .Data = options.Data}) {
        engine::Paths().ShippedFirst = options.Assets;
        core::RegisterTypes();
        ui::RegisterTypes();
        RegisterTypes();
        Services->Bind<platform::IQuellAppController>(AppController);
        Services->Bind<ILevelOutcome>(*this);
        Services->Bind(Profile);
        KeepInStepWithApp(Storage);
        Listen();
        Game = std::make_shared<CoreGameData>(std::make_shared<LevelData>(options.Level));
        Controller.emplace(Storage, *this, Profile, Save, Time, Haptics);
        Progress.emplace(*Controller, Save, *this);

        const auto canvas = engine::ReadTemplate("<Node name='ui'><Rect/><CanvasScaler/><Canvas/>"
                                                 "<Node name='sheet'><Rect anchors='0 0 1 1'/><Image/></Node>"
                                                 "<Node name='board' from='game/board'>"
                                                 "<Rect anchors='0 0.5 1 0.5' size='0 640'/></Node></Node>",
            "test");
        if (!canvas) throw std::runtime_error(canvas.Fault());
        Board = engine::Instantiate(**canvas).Below<GameBoard>();
        App.Step();
        Controller->InitializeView(*Board, *this);
        Board->Subscribe();
        App.Run(options.Wait);
    }

    /// The point where a finger would touch the dot, in units.
    engine::Vec2 PointOf(GridIndex dot) const { return Board->ScreenPointOf(dot) / engine::Device().Scale(); }
    void TapArrow(int arrow) { App.Tap(PointOf(Board->Rules()->Dots(arrow)[0])); }
    /// What this class has written down since the last call. Sounds come last.
    std::string Told() {
        for (const auto& [sound, id] : engine::NamesOf<ui::SoundType>()) {
            for (int i = ui::Playback().GetPlayingSounds(sound); i > 0; --i) _told += std::string(id) + " ";
        }
        ui::Playback().StopAllSounds();
        return std::exchange(_told, {});
    }

    engine::TestApp App;
    TestAppController AppController;
    core::TestServices Services;
    core::LocalStorage Storage;
    GameProfileManager Profile{Storage};
    UserProfileManager User{Storage};
    HapticController Haptics{User};
    GameSaveRegistry Saves{Storage};
    GameSaveDataManager& Save = Saves.GetManager(GameMode::Default);
    GameTimeDataManager& Time = Saves.GetTimeManager(GameMode::Default);
    std::shared_ptr<IGameData> Game;
    std::optional<GameController> Controller;
    std::optional<GameDataProgressTracker> Progress;
    GameBoard* Board = nullptr;
    bool IsOpen = true;

    // ---- The game mode
    std::shared_ptr<IGameData> CurrentGame() const override { return Game; }
    void OnProgressChanged(IGameData& game, float progress) override { game.SetLevelProgress(progress); }
    void OnLevelCompleted(IGameData&, ILevelWindow&) override { _told += "completed "; }
    void OnLevelFailed(IGameData&, ILevelWindow&) override { _told += "failed "; }
    void OpenWinScreen(std::shared_ptr<IGameData>, WinPicture) override { _told += "won "; }

    // ---- The window
    void PrepareWinAnimation() override { _told += "prepare "; }
    void CloseLevel() override {
        _told += "close ";
        Board->Unsubscribe();
        Board->AnimateFinish().OnComplete([this] { IsOpen = false; });
    }
    bool IsOnScreen() const override { return IsOpen; }
    engine::Ref<engine::Rect> WonSheet() const override { return {}; }
    void ContinueGame() override {}

private:
    /// Writes down vibrations, and makes every sound so long that it still plays when `Told` looks for it.
    void Listen() {
        constexpr int rate = 100, seconds = 60;
        const auto silence = std::make_shared<const engine::Clip>(
            engine::Clip{rate, 1, std::vector<std::int16_t>(rate * seconds)});
        auto sounds = std::make_shared<ui::SoundEngineSettingsScriptable>();
        for (const auto& [sound, id] : engine::NamesOf<ui::SoundType>())
            sounds->SoundsModels.push_back({std::string(id), 0, {{.AudioClip = silence}}});
        ui::Playback().AddSettings(sounds);
        engine::Haptics().Felt.Add(*this, [this](const std::string& text) {
            if (text == "haptic failure") _told += "buzz ";
            if (text.starts_with("vibration")) _told += "tick ";
        });
    }

    std::string _told;
};

}  // namespace gameplay
