#pragma once

#include "core/container/ProjectContext.h"

namespace shell {

/// The services that live as long as the game. Each starts once those it depends on have started, so the
/// order below is only for the reader; what a constructor takes must stand before it.
class FletchworkContext final : public core::ProjectContext {
    void InitContainer(core::ContextBase& services) override;

    static void BindPlatform(core::ContextBase& services);
    static void BindPlayer(core::ContextBase& services);
    static void BindAds(core::ContextBase& services);
    static void BindGame(core::ContextBase& services);
    static void BindFeatures(core::ContextBase& services);
};

}  // namespace shell
