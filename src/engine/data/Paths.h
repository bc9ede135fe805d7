#pragma once

#include "engine/data/Files.h"

namespace engine {

/// Where the app keeps its things. Nothing is created ahead of use.
class PathBook {
public:
    PathBook();

    Path Persistent;  // its parent folder belongs to the app as well
    Path Shipped;     // read-only assets
    /// Assets that stand before those: for looking at what the game doesn't ship. An empty file hides
    /// the game's own, such as a feature's settings. Mostly none.
    Path ShippedFirst;

    /// Both below a folder of the caller's choice: `files` is the persistent one.
    void UseData(const Path& folder) { Persistent = folder / "files"; }
};

PathBook& Paths();

}  // namespace engine
