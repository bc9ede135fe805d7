#pragma once

#include "core/container/ComponentContextBase.h"
#include "core/container/GlobalContext.h"

#include <string>

namespace core {

/// The services of the whole game, and the door to every service of every context:
///   auto* music = core::ProjectContext::GetInstance<GameMusic>();
///
/// There is one. It comes with the first scene, or from the template "ProjectContext" when somebody asks for
/// a service earlier, and outlives all scenes. A second one destroys itself.
class ProjectContext : public ComponentContextBase {
public:
    /// None when no context has bound it. It may still be starting: name it among the needs of your Service,
    /// or wait with AddCallback.
    template <class T>
    static T* GetInstance() {
        return Ensured().GetInstance<T>();
    }
    /// As GetInstance, but it never sets up the project context.
    template <class T>
    static T* TryGetInstance() {
        return AllContexts().GetInstance<T>();
    }
    /// Calls back once, when all these services have finished starting: inside this call if they have. Never
    /// after the owner's end.
    ///   core::ProjectContext::AddCallback<GameMusic>(*this, [this](GameMusic& music) { ... });
    template <class... T, class F>
    static ContextCallback AddCallback(
        const engine::Tracked& owner, F callback, Readiness needed = Readiness::Initialized) {
        return Ensured().AddCallback<T...>(owner, std::move(callback), needed);
    }

    static void RegisterContext(ContextBase& context);
    static bool UnregisterContext(ContextBase& context) { return AllContexts().UnregisterContext(context); }

    void OnCreate() override { InitializeContext(); }
    void OnDestroy() override;

private:
    static GlobalContext& Ensured();  // sets the project context up if there is none yet
    void InitializeContext();
};

}  // namespace core
