#pragma once

#include "gameplay/render/ArrowPath.h"

namespace gameplay {

/// One arrow as it is drawn now.
struct ArrowModel {
    ArrowModel(int index, std::vector<engine::Vec2> corners)
        : Index(index), Path(std::move(corners)), Length(Path.Length()) {}

    int Index;  // in the level's list
    ArrowPath Path;
    engine::Color Color = engine::Color::Clear();
    float Length;         // visible part of the path, from the tail
    float Distance = 0;   // gone along the own path
    float HeadScale = 1;  // 0 hides the head
    bool IsDirty = true;  // set it after changing anything that is drawn
};

}  // namespace gameplay
