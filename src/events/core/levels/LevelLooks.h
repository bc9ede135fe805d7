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

/// The keys of all colors that packages of this kind may have for the game's own screens, such as the win
/// screen. Keys for the event's own screens are in its templates.
std::vector<std::string> ColorsFor(const EventTypeInfo& kind);
/// The colors for the win screen that a package lacks, if it has some of them. The win screen then keeps the
/// game's colors.
std::vector<std::string> MissingColors(const EventTypeInfo& kind, const core::FeatureContent& own);

}  // namespace events
