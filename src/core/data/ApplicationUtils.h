#pragma once

#include "engine/data/Files.h"

namespace core {

/// The folders for the game's files. They are created when they are first used.
class ApplicationUtils {
public:
    static engine::Path SaveDirectory();  // for profiles and saved levels
    // The folder for records of events, daily challenge, tournaments and the like.
    static engine::Path OpsSaveDirectory();
    /// The folder for downloaded files. It isn't inside the one for saved data, because downloads need no
    /// backup.
    static engine::Path Resources();
    static engine::Path GameResources();  // for level files
    static engine::Path OpsResources();   // for files that the features have downloaded
};

}  // namespace core
