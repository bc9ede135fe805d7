#pragma once

#include "servers/LocalServer.h"

#include <filesystem>

namespace servers {

/// Adds all servers that the game uses.
///
/// Each file here has the server of one feature, in a function with the file's name:
///   void ServeTournaments(LocalServer& server, const std::filesystem::path& project)
/// The build finds the function and writes the list. `project` is the repository's folder, with the files to
/// send.
void ServeAll(LocalServer& server, const std::filesystem::path& project);

}  // namespace servers
