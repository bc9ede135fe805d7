#pragma once

#include "engine/data/Files.h"

namespace engine {

/// Where the app keeps its things.
class PathBook {
public:
    PathBook();

    Path Persistent;  // its parent folder belongs to the app as well
    Path Cache;       // whoever likes may empty it at any time
    Path Shipped;     // read-only assets
    /// Assets that stand before those: for looking at what the game doesn't ship. An empty file hides
    /// the game's own, such as a feature's settings. Mostly none.
    Path ShippedFirst;

    /// All that is written goes below a folder of the caller's choice: `files` is the persistent one. Paths
    /// below it are joined and compared, so a relative one becomes absolute here.
    void UseData(const Path& folder);
    /// Makes the folder of what is kept. Nobody else on this machine may look into it.
    void MakeDataFolder() const;
};

PathBook& Paths();

}  // namespace engine
