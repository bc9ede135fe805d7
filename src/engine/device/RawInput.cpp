#include "engine/device/RawInput.h"

#include "engine/base/Services.h"

namespace engine {

RawInput& RawEvents() {
    return Service<RawInput>();
}

}  // namespace engine
