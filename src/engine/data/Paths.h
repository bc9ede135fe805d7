#pragma once

#include "engine/data/Files.h"

namespace engine {

/// The folders that the app uses.
class PathBook {
public:
    PathBook();

    Path Persistent;  // saved files; the parent folder belongs to the app, too
    Path Cache;       // may be emptied by anybody at any time
    Path Shipped;     // the game's own assets, read only
    /// A folder whose files are used in place of the game's own assets, to try out others. An empty file
    /// there hides the game's file of that name. Usually not set.
    Path ShippedFirst;

    /// Puts all written files below this folder. The path is made absolute, because paths are joined and
    /// compared.
    void UseData(const Path& folder);
    /// Makes the folder for saved files. Other users of the machine can't read it. If `UseData` named a
    /// folder that exists already, its permissions stay.
    void MakeDataFolder() const;
};

PathBook& Paths();

}  // namespace engine
