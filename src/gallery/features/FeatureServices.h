#pragma once

#include "core/container/SceneContext.h"
#include "ui/windows/WindowsManager.h"

namespace gallery {

/// The services that features need beside `GalleryServices`. They end with the gallery, because the next one
/// has other windows and banners.
class FeatureServices final : public core::SceneContext {
public:
    void Fields(engine::Visitor& visit) { VISIT(_windows); }

    void OnDestroy() override;

private:
    void InitContainer(core::ContextBase& services) override;

    engine::Ref<ui::WindowsManager> _windows;
};

}  // namespace gallery
