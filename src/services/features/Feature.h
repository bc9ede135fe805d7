#pragma once

#include "core/container/GlobalContext.h"
#include "gameplay/modes/GameMode.h"
#include "services/features/ScreensToOpen.h"
#include "services/popups/PopupProvider.h"
#include "services/scenes/SceneHelper.h"
#include "ui/kit/TabBarController.h"

#include <functional>
#include <memory>
#include <set>
#include <vector>

namespace ui {
class UiSceneSettings;
}

namespace services {

class IDeeplinkController;
class IGameModeStrategy;
class ILevelListener;
class ILocalNotificationProvider;

/// Everything that one feature adds to the game. When this object ends, everything is withdrawn: the
/// feature's popups, cards and reminders don't come any more, its tab is gone and its windows close.
///
///   services::Feature _game;  // the last member of the feature's facade, so that it ends first
///
///   _game.AddPopups({.Changed = _came, .Show = [this](PopupPlace place) { … }});
///   _game.AddWindows({ProjectScenes::Menu}, engine::Assets().Get<ui::UiSceneSettings>("proverb/windows"));
///   _game.AddScreen({"proverb", [this] { OpenWindow(); }});
///
/// Parts can be added at any time, also in a constructor: if the game's service for a part doesn't exist yet,
/// it gets the part later. Parts that are given by reference must exist until the end. A feature that comes
/// and goes while the game runs, such as a live event, has one object for each visit.
///
/// Some things have other places, because they are needed without a running game: stored records and the
/// facts of a game mode are in RegisterTypes.cpp, analytics events in a table of `services::AnalyticsEvents`.
class Feature final : public engine::Tracked {
public:
    Feature() = default;
    ~Feature() override { End(); }

    /// Adds popups that open by themselves. The game decides when to ask for them.
    void AddPopups(PopupProvider popups);
    /// Adds a tab to the menu's bar, with the function that opens its window.
    void AddTab(ui::TabBarButtonType tab, std::function<void()> open);
    /// Adds addresses from outside that open one of the feature's screens.
    void AddDeeplinks(IDeeplinkController& deeplinks);
    void AddReminders(ILocalNotificationProvider& reminders);
    /// Adds windows that can be opened in these scenes, at once if the present scene is one of them.
    void AddWindows(std::set<ProjectScenes> scenes, std::shared_ptr<const ui::UiSceneSettings> windows);
    /// Adds a game mode. `make` is called when a level of this mode starts after a level of another mode.
    void AddMode(gameplay::GameMode mode, std::function<std::unique_ptr<IGameModeStrategy>()> make);
    /// Adds a listener for the levels of all modes.
    void AddLevelListener(ILevelListener& listener);
    /// Adds a screen to `./play --open ID`, which shows it without playing. The function may wait for what
    /// the screen needs.
    void AddScreen(ScreenToOpen screen);

    /// Adds a part to any other registry in the container that has `Register(part)` and `Unregister(part)`.
    ///   _game.AddTo<banners::BannersProviderController>(_banner);
    ///   _game.AddTo<banners::WinScreenWidgetsProvidersRegistry>(_cards);
    template <class Registry, class Part>
    void AddTo(Part& part) {
        Join<Registry>([&part](Registry& registry) { registry.Register(part); },
            [&part](Registry& registry) { registry.Unregister(part); });
    }

    /// Withdraws everything, the latest part first. Afterwards new parts can be added.
    void End();

private:
    template <class Registry, class Add, class Remove>
    void Join(Add add, Remove remove) {
        core::AllContexts().AddCallback<Registry>(
            *this,
            [this, add, remove](Registry& registry) {
                add(registry);
                _withdrawals.push_back([remove] {
                    if (auto* present = core::AllContexts().GetInstance<Registry>()) remove(*present);
                });
            },
            core::Readiness::Bound);
    }

    std::vector<std::function<void()>> _withdrawals;
};

}  // namespace services
