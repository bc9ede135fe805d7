#pragma once

#include "core/container/ComponentContextBase.h"
#include "core/container/GlobalContext.h"

namespace core {

/// The services of the whole game. Its functions find the services of all other contexts, too:
///   auto* music = core::ProjectContext::GetInstance<GameMusic>();
///
/// There is only one, which exists until the game ends; a second one destroys itself. It is made with the
/// first scene, or from the template "ProjectContext" if a service is looked up earlier.
class ProjectContext : public ComponentContextBase {
public:
    /// Finds a service, or none if it isn't bound. The service may still be starting. If you need it ready,
    /// add it to the types of your `Service<…>`, or use `AddCallback`.
    template <class T>
    static T* GetInstance() {
        return Ensured().GetInstance<T>();
    }
    /// Finds a service like `GetInstance`, but never makes the project context.
    template <class T>
    static T* TryGetInstance() {
        return AllContexts().GetInstance<T>();
    }
    /// Calls a function once, when all these services have started, or at once if they have. Never calls it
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
    static GlobalContext& Ensured();  // makes the project context if there is none yet
    void InitializeContext();
};

}  // namespace core
