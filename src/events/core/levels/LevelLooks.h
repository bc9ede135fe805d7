#pragma once

#include "core/runtime/FeatureScope.h"

#include <memory>
#include <string>
#include <vector>

namespace events {

class LiveEvent;
struct EventTypeInfo;

/// The event's content, with its colors for the game's win screen. None: the event has no colors for it, so
/// the game's own are used.
std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event);
/// The event's content, with its colors for the popup that offers to go on with a begun level. None: the
/// event has no colors for it, so the game's own are used.
std::shared_ptr<const core::FeatureContent> ActionSheetLook(const LiveEvent& event);

/// The keys of all colors that packages of this kind may have for the game's own screens, such as the win
/// screen. Keys for the event's own screens are in its templates.
std::vector<std::string> ColorsFor(const EventTypeInfo& kind);
/// The colors that a package lacks. If it has only some of the colors for one of the game's own screens, that
/// screen keeps the game's colors.
std::vector<std::string> MissingColors(const EventTypeInfo& kind, const core::FeatureContent& own);

}  // namespace events
