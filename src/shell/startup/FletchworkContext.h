#pragma once

#include "core/container/ProjectContext.h"

namespace shell {

/// The services that live as long as the game. Each starts after the services that it depends on, so the
/// order below only helps the reader. But a service that a constructor takes must be bound before it.
class FletchworkContext final : public core::ProjectContext {
    void InitContainer(core::ContextBase& services) override;

    static void BindPlatform(core::ContextBase& services);
    static void BindPlayer(core::ContextBase& services);
    static void BindAds(core::ContextBase& services);
    static void BindGame(core::ContextBase& services);
    static void BindFeatures(core::ContextBase& services);
};

}  // namespace shell
