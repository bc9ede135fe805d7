#include "core/container/ScriptableContext.h"

#include "core/container/ClassName.h"
#include "core/container/ProjectContext.h"

namespace core {

void ScriptableContextBase::Initialize() {
    if (_state != InitState::None) throw VMultipleInitializationException(ClassName(*this));
    _state = InitState::Started;
    AllContexts().WaitFor(
        _dependencies, Until::Initialized, _context, {ClassName(*this), nullptr, {}}, [this] {
            FinishInitialization();
        });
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
