#include "platform/ads/AdsManager.h"
#include "platform/native/QuellUtils.h"
#include "screens/menu/MainMenuWindowController.h"
#include "services/ads/CrossPromoManager.h"
#include "services/popups/PopupHelper.h"
#include "services/statusbar/StatusBarController.h"
#include "tests/screens/GameServices.h"

#include <gtest/gtest.h>

namespace screens {
namespace {

TEST(StatusBar, FollowsTheWindowOnTopTheThemeAndAds) {
    GameServices game;
    const engine::DesktopDevice& device = game.App.Device();
    game.Services->Bind<platform::IQuellUtils>(std::make_unique<platform::QuellUtils>());
    game.Services->Bind(std::make_unique<services::StatusBarController>());
    game.Services->Bind(std::make_unique<services::CrossPromoManager>());
    auto& ads = game.Services->Bind<platform::IAdsManager>(std::make_unique<platform::AdsManager>());
    game.App.Run(1);
    ads.SetIsEnabled(platform::AdKind::Interstitial, true);

    game.Windows->Open<MainMenuWindowController>();
    game.App.Run(0.5);
    EXPECT_TRUE(device.ShowsStatusBar);
    EXPECT_FALSE(device.HasLightStatusBar);
    ui::Themes().ShowTheme("evening");
    EXPECT_TRUE(device.HasLightStatusBar);

    game.Windows->Open<ui::QuellPopupController>(
        services::PopupHelper::CreateNoInternetPopupData(), {.IsPopup = true});
    game.App.Run(1);
    EXPECT_TRUE(device.ShowsStatusBar) << "popups leave it as it is";

    ads.ShowInterstitial("game_start");
    EXPECT_FALSE(device.ShowsStatusBar);
    game.App.Run(4);
    game.App.Tap("native_screen/card/first");
    game.App.Run(0.5);
    EXPECT_TRUE(device.ShowsStatusBar);
}

}  // namespace
}  // namespace screens
