#include "core/container/ProjectContext.h"

#include "engine/base/Singletons.h"
#include "engine/debug/Dump.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

namespace core {

namespace {

/// Whether the game's services were made. Stays true after the game's end, so that a late look-up doesn't
/// make them again.
struct ProjectState {
    bool IsInitialized = false;
};

bool& IsSetUp() {
    return engine::Singleton<ProjectState>().IsInitialized;
}

}  // namespace

GlobalContext& ProjectContext::Ensured() {
    if (!IsSetUp()) {
        auto* context = engine::FindFirst<ProjectContext>();
        if (!context) {
            const auto original = engine::FindTemplate("ProjectContext");
            context = engine::Instantiate(*original, &engine::Scenes().Kept()).Get<ProjectContext>();
        }
        if (context) context->InitializeContext();
    }
    return AllContexts();
}

void ProjectContext::RegisterContext(ContextBase& context) {
    Ensured().RegisterContext(context);
}

void ProjectContext::InitializeContext() {
    if (!IsSetUp()) {
        IsSetUp() = true;  // set first, because services may be looked up during the set-up
        AllContexts().RegisterContext(InternalContext);
        engine::Reports().Add("services", [] {
            const std::string waits = AllContexts().DescribeWaits();
            return waits.empty() ? "none waits" : waits;
        });
        Initialize();
        engine::KeepAcrossScenes(GetNode());
    } else if (!AllContexts().IsContextRegistered(InternalContext)) {
        engine::Destroy(GetNode());
    }
}

void ProjectContext::OnDestroy() {
    // The game is ending. Its services are destroyed while those of the engine still exist.
    if (AllContexts().IsContextRegistered(InternalContext)) Clear();
}

}  // namespace core
