#include "screens/RegisterTypes.h"

#include "engine/data/Types.h"
#include "screens/splash/SplashWindow.h"

namespace screens {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<SplashWindowView>("SplashWindowView");
}

}  // namespace screens
