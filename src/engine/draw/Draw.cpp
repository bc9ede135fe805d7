#include "engine/draw/Draw.h"

#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Fades.h"
#include "engine/draw/Image.h"
#include "engine/draw/Masks.h"
#include "engine/draw/MeshView.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sharpness.h"
#include "engine/draw/StatusBar.h"
#include "engine/run/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/TemplateDefaults.h"

#include <algorithm>

namespace engine {

void StartDraw() {
    TypeRegistry& types = Types();
    types.Add<Camera,
        Canvas,
        CanvasGroup,
        ClipRect,
        Image,
        Material,
        MeshView,
        Particles,
        ShapeMask,
        TextureImage,
        TouchArea>();
    types.AllowInPackages<CanvasGroup, ClipRect, Image, Particles, ShapeMask>();
    // Twenty particles cost about as much as one picture on its own node.
    AddTemplateWeight<Particles>(
        [](const Particles& all) { return static_cast<std::size_t>(std::max(0, all.MaxCount) / 20); });
    AddTemplateWeight<Image>([](const Image& image) -> std::size_t {
        return image.Kind == ImageKind::Tiled ? 500 : 1;  // a tiled picture may have up to 10,000 tiles
    });
    // A mask may need a picture as large as the screen.
    AddTemplateWeight<ShapeMask>([](const ShapeMask&) -> std::size_t { return 100; });
    AddPictureLoaders();

    Screen().Overlay = [](Batch& batch, Vec2 pixels) { DrawStatusBar(batch, Device(), pixels); };
    Frames().Attach(
        Step::Begin,
        "window",
        [] {
            if (Window* window = CurrentWindow()) window->Pump();
        },
        Follows);
    Frames().Attach(
        Step::Tweens,
        "tints",
        [] { Singleton<TintFades>().Advance(); },
        [] { return Singleton<TintFades>().IsIdle() ? Forever : 0; });
    Frames().Attach(
        Step::Cameras, "sharpness", [] { Sharpness().Update(); }, Follows);
    Frames().Attach(Step::Cameras, "cameras", RenderCameras, Follows);
    Frames().Attach(
        Step::Canvases,
        "screen",
        [] {
            if (!Scenes().IsChanging()) Screen().Draw();
        },
        [] { return Screen().RestsFor(); });
}

}  // namespace engine
