#include "gallery/features/FeatureServices.h"

#include "banners/carousel/BannersProviderController.h"
#include "core/storage/LocalStorage.h"
#include "engine/assets/Assets.h"
#include "platform/native/QuellUtils.h"
#include "services/avatars/PlayerAvatars.h"
#include "services/statusbar/StatusBarController.h"

#include <memory>

namespace gallery {

void FeatureServices::InitContainer(core::ContextBase& services) {
    services.Bind(std::make_unique<core::LocalStorage>());
    services.Bind(std::make_unique<services::PlayerAvatars>(
        engine::Assets().Get<services::AvatarsSettings>("gallery/avatars/avatars/settings")));
    services.Bind(std::make_unique<banners::BannersProviderController>());
    services.Bind<ui::IWindowsManager, ui::WindowsManager>(*_windows);
    services.Bind<platform::IQuellUtils>(std::make_unique<platform::QuellUtils>());
    services.Bind(std::make_unique<services::StatusBarController>());
}

void FeatureServices::OnDestroy() {
    _windows->Unload();  // while the services that an ending window may ask are still there
    SceneContext::OnDestroy();
}

}  // namespace gallery
