#pragma once

#include "engine/draw/Image.h"
#include "gameplay/records/LevelData.h"

namespace gameplay {

/// A small picture of a level's board, with all its arrows, as large as the rectangle allows:
///   <TextureImage/><ThemedColor colorKey="arrow"/><LevelPicture/>      _picture->Show(level);
/// The picture is drawn once, in white. All components that show the same level in the same size share it. It
/// is kept for a while after the last of them has gone.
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
