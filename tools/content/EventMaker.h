#pragma once

#include "engine/data/Paths.h"
#include "tools/content/Findings.h"

#include <string_view>

namespace core {
struct FeatureContent;
}
namespace events {
struct EventFace;
struct EventTypeInfo;
}  // namespace events

namespace tools {

/// Makes everything that a server needs for an event, from its author's files: see content/events/README.md.
/// Writes the packages, their offer, and the awards for the catalog to `to`. Throws the first fault, with
/// file and line.
void MakeEvent(const engine::Path& folder, const engine::Path& to);

/// The faults of an event: in its files, in its packages as the game reads them, and in its levels. Makes its
/// own App.
Findings CheckEvent(const engine::Path& folder);

/// The faults that the local server finds in the calendar beside the events' folders.
void CheckCalendar(const engine::Path& events, Findings& findings);
/// Finds events without a row in the calendar. Authors write that row last, so the check of a single event
/// doesn't ask for it.
void CheckOffers(const engine::Path& events, Findings& findings);

/// Checks that the event has every text and color that the game or its own files use.
void CheckEventKeys(const engine::Path& folder,
    const events::EventFace& event,
    const core::FeatureContent& own,
    Findings& findings);

/// The folder where the local server looks for the files of this event.
engine::Path MadeEvent(const engine::Path& folder);
/// The files that each kind of event must have or can have, as a table for content/events/README.md.
std::string FilesOfEvents();
/// The kind of event that has this number.
const events::EventTypeInfo& EventKind(std::uint32_t id);
/// Whether the text or color with this key comes from an event's package, and not from the game. The start of
/// the key tells.
bool IsKeyOfEvents(std::string_view key);

}  // namespace tools
