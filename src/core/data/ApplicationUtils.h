#pragma once

#include "engine/data/Files.h"

namespace core {

/// Where the game keeps its files. Nothing is created ahead of use.
class ApplicationUtils {
public:
    static engine::Path SaveDirectory();     // profiles, saved levels
    static engine::Path OpsSaveDirectory();  // saves of events, daily challenge, tournaments and the like
    /// Beside the app's persistent folder: what can be downloaded again needs no backup.
    static engine::Path Resources();
    static engine::Path GameResources();  // level files
    static engine::Path OpsResources();   // what the features have downloaded
};

}  // namespace core
