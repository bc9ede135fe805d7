#pragma once

#include "core/container/ProjectContext.h"

namespace shell {

/// The services that live as long as the game. Each starts after the services that it depends on, so the
/// order below only helps the reader. But a service that a constructor takes must be bound before it.
class FletchworkContext final : public core::ProjectContext {
public:
    void Fields(engine::Visitor& visit);

private:
    void InitContainer(core::ContextBase& services) override;

    static void BindPlatform(core::ContextBase& services);
    void BindPlayer(core::ContextBase& services) const;
    static void BindAds(core::ContextBase& services);
    static void BindGame(core::ContextBase& services);
    static void BindFeatures(core::ContextBase& services);

    int _backupsToKeep = 2;  // the number of older copies of each save, from 0 to 10
};

}  // namespace shell
