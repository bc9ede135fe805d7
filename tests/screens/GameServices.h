#pragma once

#include "banners/RegisterTypes.h"
#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "banners/carousel/BannersProviderController.h"
#include "core/storage/LocalStorage.h"
#include "engine/data/Json.h"
#include "engine/plugins/Bridge.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "platform/RegisterTypes.h"
#include "platform/native/AndroidInvoker.h"
#include "services/RegisterTypes.h"
#include "services/features/DummyFeatures.h"
#include "services/features/TabBarHelper.h"
#include "services/popups/PopupTurns.h"
#include "tests/gameplay/TestAppController.h"
#include "tests/screens/NotedGameModes.h"
#include "tests/screens/ScreenTest.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/InputLocker.h"

namespace screens {

/// The game's windows with the services that most of them need: sounds, profile, saves, and a game mode that
/// writes down its calls.
struct GameServices : ScreenApp {
    explicit GameServices(const engine::TestApp::Options& options = {}) : ScreenApp(options) {
        platform::RegisterTypes();
        platform::StartPlatform();
        engine::Bridge()
            .Find(engine::NameOf(platform::AndroidModule::Ads))
            ->SetAnswers(*engine::Json::Parse(R"({"interstitial":{}})"));  // interstitials may come at once
        services::RegisterTypes();
        banners::RegisterTypes();
        ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
        const auto locker = engine::FindTemplate("scenes/input_locker");
        Services->Bind(*engine::Instantiate(*locker, &engine::Scenes().Kept()).Get<ui::InputLocker>());
        Services->Bind<platform::IQuellAppController>(AppController);
        Services->Bind<services::IGameModeController>(Modes);
        Services->Bind(Storage);
        Services->Bind(Profile);
        Services->Bind(Saves);
        Services->Bind(Tabs);
        Services->Bind<services::IAwardsInitializer>(Awards);
        Services->Bind(Banners);
        Services->Bind(Cards);
        Services->Bind(Popups);
    }

    gameplay::TestAppController AppController;
    NotedGameModes Modes;
    core::LocalStorage Storage;
    gameplay::GameProfileManager Profile{Storage};
    gameplay::GameSaveRegistry Saves{Storage};
    services::TabBarHelper Tabs;
    services::DummyAwardsInitializer Awards;
    banners::BannersProviderController Banners;
    banners::WinScreenWidgetsProvidersRegistry Cards;
    services::PopupTurns Popups;
};

}  // namespace screens
