#pragma once

#include "core/container/ComponentContextBase.h"

namespace core {

/// The services of one scene. All code can find them while the scene exists. This component must come first
/// in the scene's file, so that the services exist before other components look for them.
class SceneContext : public ComponentContextBase {
public:
    void OnCreate() override;
    void OnDestroy() override;
};

}  // namespace core
