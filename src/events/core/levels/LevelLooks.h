#pragma once

#include "core/runtime/FeatureScope.h"

#include <memory>

namespace events {

class LiveEvent;

// An event's content, with its colors also under the keys of the game's own screens that belong to a level.
// None: it has no colors for that screen, and the game's own serve.

std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event);
/// Of the sheet that offers to go on with a level.
std::shared_ptr<const core::FeatureContent> ActionSheetLook(const LiveEvent& event);

}  // namespace events
