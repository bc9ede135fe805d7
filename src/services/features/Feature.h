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
#include <string>
#include <vector>

namespace ui {
class UiSceneSettings;
}

namespace services {

class IDeeplinkController;
class IGameModeStrategy;
class ILevelListener;
class ILocalNotificationProvider;

/// All that one feature brings into the game, handed over in one place. When it ends, all of it is withdrawn:
/// nobody asks for its popups, cards and reminders any more, its tab is gone, its windows close.
///
///   services::Feature _game;  // the last member of the feature's facade: it ends before what it hands over
///
///   _game.AddPopups({.Changed = _came, .Invite = [this] { return HasNew() && OpenWindow(); }});
///   _game.AddWindows({ProjectScenes::Menu}, engine::Assets().Get<ui::UiSceneSettings>("proverb/windows"));
///   _game.AddScreen({"proverb", [this] { OpenWindow(); }});
///
/// It may be filled at any time, also in a constructor: what the game doesn't have yet gets its part as soon
/// as it comes. What is handed over by reference must live until the end. A feature that comes and goes while
/// the game runs, such as a live event, has an object for each visit.
///
/// Some things stand elsewhere, since they are needed without a running game: the stored records and the
/// facts of a game mode in RegisterTypes.cpp; the analytics events in a table of `services::AnalyticsEvents`.
class Feature final : public engine::Tracked {
public:
    Feature() = default;
    ~Feature() override { End(); }

    /// Those that come by themselves. When each is asked is the game's business.
    void AddPopups(PopupProvider popups);
    /// A tab in the menu's bar and what it opens.
    void AddTab(ui::TabBarButtonType tab, std::function<void()> open);
    /// Addresses from outside that open one of its screens.
    void AddDeeplinks(IDeeplinkController& deeplinks);
    void AddReminders(ILocalNotificationProvider& reminders);
    /// The windows that can be opened in these scenes, the present one among them.
    void AddWindows(std::set<ProjectScenes> scenes, std::shared_ptr<const ui::UiSceneSettings> windows);
    /// What a level of that mode leads to. `make` is called when one starts after a level of another mode.
    void AddMode(gameplay::GameMode mode, std::function<std::unique_ptr<IGameModeStrategy>()> make);
    /// It hears of all levels, whatever their mode.
    void AddLevelListener(ILevelListener& listener);
    /// For `./play --open ID`: shows one of its screens without playing up to it. It may wait for what the
    /// screen needs.
    void AddScreen(ScreenToOpen screen);

    /// A part for any other registry in the container: one that has Register(part) and Unregister(part).
    ///   _game.AddTo<banners::BannersProviderController>(_banner);
    ///   _game.AddTo<banners::WinScreenWidgetsProvidersRegistry>(_cards);
    template <class Registry, class Part>
    void AddTo(Part& part) {
        Join<Registry>([&part](Registry& registry) { registry.Register(part); },
            [&part](Registry& registry) { registry.Unregister(part); });
    }

    /// Takes everything back, the latest first. It can be filled anew.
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
