#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"

namespace ui {

/// Shows a moving scene in a window: a camera films it far away from the interface, and the image shows what
/// it sees. Templates switch off both the image and the camera's root, so that nothing is drawn before:
///   <RawImageUtils rawImage="picture" targetCamera="stage/camera" targetCameraRoot="stage"/>
class RawImageUtils final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Draws the scene once into the image's texture, and leaves the image hidden.
    void RenderOneFrame();
    /// Shows the scene until `StopRender`, or until this node is switched off. The end of an earlier
    /// `RenderForSeconds` also stops it.
    void StartRender();
    void StopRender();
    /// Shows the scene for some seconds from now, by the game's time or by the real one.
    void RenderForSeconds(float seconds, bool isRealtime = false);

    void OnDisable() override { StopRender(); }

private:
    bool Initialize();

    engine::Ref<engine::TextureImage> _rawImage;
    engine::Ref<engine::Camera> _targetCamera;
    engine::Ref<engine::Node> _targetCameraRoot;  // contains the camera and all that it films
    float _textureScaleFactor = 1;                // pixels of the texture for each unit of the image
};

}  // namespace ui
