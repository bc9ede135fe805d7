#pragma once

#include "engine/draw/Image.h"
#include "gameplay/records/LevelData.h"

namespace gameplay {

/// Any level's board as a small picture: all its arrows, as large as the rectangle allows.
///   <TextureImage/><ThemedColor colorKey="arrow"/><LevelPicture/>      _picture->Show(level);
/// It is drawn once, in white. The same level in the same size shares one picture, which is kept for a while
/// after the last one has gone.
class LevelPicture final : public engine::Component {
public:
    using Needs = engine::With<engine::TextureImage>;

    void Show(LevelData level);

    void OnCreate() override { Draw(); }
    void OnResized() override { Draw(); }

private:
    void Draw();

    LevelData _level;
};

}  // namespace gameplay
