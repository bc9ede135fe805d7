#include "engine/draw/Draw.h"

#include "engine/base/Services.h"
#include "engine/data/Types.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Fades.h"
#include "engine/draw/Image.h"
#include "engine/draw/Masks.h"
#include "engine/draw/MeshView.h"
#include "engine/draw/Screen.h"
#include "engine/run/Frame.h"

namespace engine {

void StartDraw() {
    TypeRegistry& types = Types();
    types.Add<Camera>("Camera");
    types.Add<Canvas>("Canvas");
    types.Add<CanvasGroup>("CanvasGroup");
    types.Add<ClipRect>("ClipRect");
    types.Add<Image>("Image");
    types.Add<Material>("Material");
    types.Add<MeshView>("MeshView");
    types.Add<ShapeMask>("ShapeMask");
    types.Add<TextureImage>("TextureImage");
    types.Add<TouchArea>("TouchArea");
    AddPictureLoaders();

    Frames().Attach(Step::Tweens, "tints", [] { Service<TintFades>().Advance(); });
    Frames().Attach(Step::Cameras, "cameras", RenderCameras);
    Frames().Attach(Step::Canvases, "screen", [] { Screen().Draw(); });
}

}  // namespace engine
