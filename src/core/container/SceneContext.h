#pragma once

#include "core/container/ComponentContextBase.h"

namespace core {

/// The services of one scene. They are found from anywhere while the scene lives. It stands first in the
/// scene's file, so that everything after it finds them when it is created.
class SceneContext : public ComponentContextBase {
public:
    void OnCreate() override;
    void OnDestroy() override;
};

}  // namespace core
