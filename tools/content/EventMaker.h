#pragma once

#include "engine/data/Paths.h"
#include "tools/content/Findings.h"

#include <string_view>
#include <vector>

namespace core {
struct FeatureContent;
}
namespace events {
struct EventFace;
struct EventTypeInfo;
}  // namespace events

namespace tools {

/// Makes all that a server needs of an event, which its author writes as files: see content/events/README.md.
/// The packages, the offer of them, and the awards for the catalog come into `to`. Throws what is wrong, with
/// file and line.
void MakeEvent(const engine::Path& folder, const engine::Path& to);

/// What is wrong with an event: with its files, with its packages as the game reads them, and with its
/// levels. Makes an App for itself.
Findings CheckEvent(const engine::Path& folder);

/// What the local server can't read of the calendar beside the events' folders.
void CheckCalendar(const engine::Path& events, Findings& findings);

/// Every text and color that the game or the event's own files ask it for must be there.
void CheckEventKeys(const engine::Path& folder,
    const events::EventFace& event,
    const core::FeatureContent& own,
    bool hasAvatar,
    Findings& findings);

/// All that are written.
std::vector<engine::Path> EventFolders();
/// Where the local server looks for what is made of one.
engine::Path MadeEvent(const engine::Path& folder);
/// Which files each kind must have and which it may have: a table for the authors' page.
std::string FilesOfEvents();
/// Of an event that was made here.
const events::EventTypeInfo& EventKind(std::uint32_t id);
/// Texts and colors whose keys begin so come from the events' own packages, not from the game.
bool IsKeyOfEvents(std::string_view key);

}  // namespace tools
