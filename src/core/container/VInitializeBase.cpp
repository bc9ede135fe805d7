#include "core/container/VInitializeBase.h"

#include "engine/base/ClassName.h"

namespace core {

void VInitializeBase::Initialize() {
    if (_state != InitState::None) throw VMultipleInitializationException(engine::ClassName(typeid(*this)));
    _state = InitState::Started;
    OnInitialize();
}

void VInitializeBase::SetInitialized() {
    if (_state == InitState::Initialized) {
        throw VMultipleInitializationException(
            engine::ClassName(typeid(*this)) + " SetInitialized called multiple times");
    }
    _state = InitState::Initialized;
    Initialized.Raise(*this);
}

}  // namespace core
