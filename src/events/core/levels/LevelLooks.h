#pragma once

#include "core/runtime/FeatureScope.h"

#include <memory>
#include <string>
#include <vector>

namespace events {

class LiveEvent;
struct EventTypeInfo;

// An event's content, with its colors also under the keys of the game's own screens that belong to a level.
// None: it has no colors for that screen, and the game's own serve.

std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event);
/// Of the sheet that offers to go on with a level.
std::shared_ptr<const core::FeatureContent> ActionSheetLook(const LiveEvent& event);

/// All colors that the packages of a kind may bring under its own prefix for what the game draws: those of
/// both, and of the invitation. Its other keys stand in the templates that ask for them.
std::vector<std::string> ColorsFor(const EventTypeInfo& kind);
/// Those of a look that its author has begun and not finished: the game's own serves in its place.
std::vector<std::string> MissingColors(const EventTypeInfo& kind, const core::FeatureContent& own);

}  // namespace events
