#pragma once

#include "core/container/ProjectContext.h"
#include "engine/base/Ref.h"
#include "engine/scene/Scenes.h"

namespace core {

/// The game's context for a test that needs only some services. Make one after the TestApp:
///   core::TestServices services;
///   services->Bind<IStore>(store);                          // started at once, when it can be started
///   core::ProjectContext::GetInstance<IStore>();            // finds it
class TestServices {
public:
    TestServices() : _context(engine::Scenes().Kept().Add("services").Add<Context>()) {}

    ContextBase* operator->() { return &*(*this); }
    ContextBase& operator*() { return _context->Services(); }

private:
    class Context final : public ProjectContext {
    public:
        ContextBase& Services() { return InternalContext; }

    private:
        void InitContainer(ContextBase&) override {}
    };
    engine::Ref<Context> _context;
};

}  // namespace core
