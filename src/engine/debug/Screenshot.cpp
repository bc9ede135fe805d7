#include "engine/debug/Screenshot.h"

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sharpness.h"
#include "engine/run/Frame.h"

#include <stdexcept>

namespace engine {

Pixels TakeScreenshot() {
    Sharpness().SetFull(true);
    Frames().DrawNow();
    Sharpness().SetFull(false);
    if (!Screen().Texture()) throw std::runtime_error("nothing could be drawn");
    return Screen().Texture()->Read();
}

Result<void> SaveScreenshot(const Path& file) {
    return Files().Write(file, ToPng(TakeScreenshot()));
}

}  // namespace engine
