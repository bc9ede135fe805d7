#include "engine/device/RawInput.h"

#include "engine/base/Singletons.h"

namespace engine {

RawInput& RawEvents() {
    return Singleton<RawInput>();
}

}  // namespace engine
