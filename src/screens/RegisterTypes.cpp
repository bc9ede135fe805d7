#include "screens/RegisterTypes.h"

#include "engine/data/Types.h"
#include "screens/kit/NavBarController.h"
#include "screens/rewarded/RewardedPopup.h"
#include "screens/splash/SplashWindow.h"

namespace screens {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<NavBarButton>("NavBarButton");
    types.Add<NavBarButtonsAsset>("NavBarButtonsAsset");
    types.Add<NavBarController>("NavBarController");
    types.Add<RewardedAdButton>("RewardedAdButton");
    types.Add<RewardedPopupVc>("RewardedPopupVc");
    types.Add<SplashWindowView>("SplashWindowView");
}

}  // namespace screens
