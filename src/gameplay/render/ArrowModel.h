#pragma once

#include "gameplay/render/ArrowPath.h"

namespace gameplay {

/// One arrow as it is drawn now.
struct ArrowModel {
    ArrowModel(int index, std::vector<engine::Vec2> corners)
        : Index(index), Path(std::move(corners)), Length(Path.Length()) {}

    int Index;  // the arrow's number in the level's list
    ArrowPath Path;
    engine::Color Color = engine::Color::Clear();
    float Length;         // the visible part of the path, from the tail
    float Distance = 0;   // the distance that the arrow has moved along its own path
    float HeadScale = 1;  // the head's size; 0 hides it
    bool IsDirty = true;  // set this after any change that must be drawn
};

}  // namespace gameplay
