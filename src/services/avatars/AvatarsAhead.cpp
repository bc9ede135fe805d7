#include "services/avatars/AvatarsAhead.h"

#include "engine/assets/ShippedFiles.h"
#include "engine/base/Singletons.h"
#include "engine/draw/KeptDrawings.h"
#include "engine/draw/Sharpness.h"
#include "engine/run/Tasks.h"
#include "services/avatars/AvatarsData.h"

#include <utility>

namespace services {

namespace {

struct AvatarsDrawn {
    bool HaveBegun = false;
};

}  // namespace

void DrawAvatarsAhead() {
    if (std::exchange(engine::Singleton<AvatarsDrawn>().HaveBegun, true)) return;
    if (!engine::Assets().Exists("avatars/settings.xml")) return;
    const auto settings = engine::Assets().Get<AvatarsSettings>("avatars/settings");
    std::vector<engine::Path> files;
    for (const AvatarSettings& avatar : settings->Avatars) {
        if (const auto file = engine::ShippedFile(avatar.Picture.Name())) files.push_back(*file);
    }
    // The pictures are drawn in the size that `avatars/avatar.xml` needs, whatever the scale of its node is.
    engine::Tasks().Run([files = std::move(files), scale = engine::Sharpness().PixelsPerUnit()] {
        for (const engine::Path& file : files) {
            if (const auto text = engine::Files().Read(file)) (void)engine::DrawKeptSvg(*text, scale);
        }
    });
}

}  // namespace services
