#include "services/deeplinks/DeeplinkHandler.h"

#include "core/container/ProjectContext.h"
#include "engine/run/Routine.h"
#include "platform/ads/IAdsManager.h"
#include "platform/config/IQuellAbController.h"
#include "services/Constants.h"
#include "services/scenes/SceneHelper.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>

namespace services {

namespace {

bool IsAdShown() {
    const auto* ads = core::ProjectContext::GetInstance<platform::IAdsManager>();
    return ads && (ads->IsInterstitialShown() || ads->IsRewardedShown() || ads->IsCrossPromoShown());
}

bool IsMainScreenOnTop() {
    const auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    const auto* top = windows ? windows->GetTop() : nullptr;
    return top && top->ScreenId() == Constants::ScreenId::MainScreen && top->IsShown();
}

}  // namespace

void DeeplinkHandler::Start(platform::IQuellAppController& app) {
    const auto follow = [this] {
        // During the splash an address waits: it will open the first screen.
        if (SceneHelper::CurrentScene() == ProjectScenes::Bootstrap) return;
        TryOpenScreenFromNativeDeeplink(MainScreen::MustBeOnTop);
    };
    const auto followAfterPopup = [this, follow] {
        engine::Run(*this, [follow]() -> engine::Routine {
            const auto windows = [] { return core::ProjectContext::GetInstance<ui::IWindowsManager>(); };
            co_await engine::Until([windows] { return windows() && !windows()->IsTopPopup(); });
            windows()->OpenNext(follow);  // after what the player has chosen in the popup
        });
    };
    // The address that opened the game comes as a plugin's message, a little before or after the game has the
    // focus again. By then a popup may have opened above the menu.
    const auto followBack = [this, follow, followAfterPopup] {
        if (_provider.GetDeeplinkString().empty()) return;
        if (_wasOnMenu) return followAfterPopup();
        follow();
    };
    app.EngineFocusChanged.Add(*this, [this, followBack](bool hasFocus) {
        if (hasFocus) return followBack();
        _wasOnMenu = IsMainScreenOnTop();
    });
    _provider.Activated.Add(*this, followBack);
    // It also waits for the player's test groups. If they come after the menu, there may be a popup, too.
    core::ProjectContext::AddCallback<platform::IQuellAbController>(
        *this, [followAfterPopup](auto&) { followAfterPopup(); });
    SetInitialized();
}

bool DeeplinkHandler::TryOpenScreenFromNativeDeeplink(MainScreen mainScreen) {
    // The player's group in an A/B test may decide which features there are. So the address waits until the
    // group is known.
    const auto ab = core::AllContexts().Find(core::TypeKey::Of<platform::IQuellAbController>());
    if (!ab || (ab.Starts && !ab.Starts->IsInitialized())) return false;
    const std::string deeplink = _provider.GetDeeplinkString();
    _provider.ClearDeeplink();
    return ProcessDeeplink(deeplink, mainScreen);
}

bool DeeplinkHandler::ProcessDeeplink(const std::string& deeplink, MainScreen mainScreen) {
    if (deeplink.empty() || IsAdShown() || SceneHelper::CurrentScene() != ProjectScenes::Menu) return false;
    if (mainScreen == MainScreen::MustBeOnTop && !IsMainScreenOnTop()) return false;
    const auto features = _features;  // a screen that opens may add further features
    return std::ranges::any_of(
        features, [&](IDeeplinkController* feature) { return feature->TryOpenDeeplink(deeplink); });
}

}  // namespace services
