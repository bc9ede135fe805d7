#include "core/container/VInitializeBase.h"

#include "core/container/ClassName.h"

namespace core {

void VInitializeBase::Initialize() {
    if (_state != InitState::None) throw VMultipleInitializationException(ClassName(*this));
    _state = InitState::Started;
    OnInitialize();
}

void VInitializeBase::SetInitialized() {
    if (_state == InitState::Initialized) {
        throw VMultipleInitializationException(ClassName(*this) + " SetInitialized called multiple times");
    }
    _state = InitState::Initialized;
    Initialized.Raise(*this);
}

}  // namespace core
