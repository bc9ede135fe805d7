#include "core/container/ScriptableContext.h"

#include "core/container/ProjectContext.h"
#include "engine/base/ClassName.h"

namespace core {

void ScriptableContextBase::Initialize() {
    if (_state != InitState::None) throw VMultipleInitializationException(engine::ClassName(typeid(*this)));
    _state = InitState::Started;
    AllContexts().WaitFor(_dependencies,
        Readiness::Initialized,
        _context,
        {engine::ClassName(typeid(*this)), nullptr, {}},
        [this] { FinishInitialization(); });
}

void ScriptableContextBase::FinishInitialization() {
    ProjectContext::RegisterContext(_context);
    InitContainer(_context);
    _context.Initialize();
    _state = InitState::Initialized;
}

void ScriptableContextBase::Unload() {
    if (_state == InitState::Started) AllContexts().StopWaits(_context);
    if (_state == InitState::Initialized) _context.Unload();
    _state = InitState::Unloaded;
}

}  // namespace core
