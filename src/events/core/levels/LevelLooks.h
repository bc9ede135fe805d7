#pragma once

#include "core/runtime/FeatureScope.h"

#include <memory>
#include <string>
#include <vector>

namespace events {

class LiveEvent;
struct EventTypeInfo;

/// The event's content, with its colors for the game's win screen. None: the event lacks a color for it, so
/// the game's own are used.
std::shared_ptr<const core::FeatureContent> WinScreenLook(const LiveEvent& event);

/// The same for an action sheet that is opened for the event: the value of `ActionSheetData::Feature`. Also
/// none if the event's package doesn't ask for its own colors there.
std::shared_ptr<const core::FeatureContent> ActionSheetLook(const LiveEvent& event);

/// The keys of the event's colors for these screens.
std::vector<std::string> WinScreenColors(const EventTypeInfo& kind);
std::vector<std::string> ActionSheetColors(const EventTypeInfo& kind);
/// The keys of all colors that packages of this kind may have for the game's own screens, such as the win
/// screen. Keys for the event's own screens are in its templates.
std::vector<std::string> ColorsFor(const EventTypeInfo& kind);

}  // namespace events
