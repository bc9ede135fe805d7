#include "screens/RegisterTypes.h"

#include "engine/data/Types.h"
#include "screens/kit/NavBarController.h"
#include "screens/menu/MainMenuWindowView.h"
#include "screens/splash/SplashWindow.h"

namespace screens {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<MainMenuWindowView>("MainMenuWindowView");
    types.Add<NavBarButton>("NavBarButton");
    types.Add<NavBarButtonsAsset>("NavBarButtonsAsset");
    types.Add<NavBarController>("NavBarController");
    types.Add<SplashWindowView>("SplashWindowView");
}

}  // namespace screens
