#pragma once

#include "servers/LocalServer.h"

#include <filesystem>

namespace servers {

/// Everything that the game talks to.
///
/// Each file here adds the server of one feature by one function that bears the file's name:
///   void ServeTournaments(LocalServer& server, const std::filesystem::path& project)
/// The build finds it and writes the list. The project's folder is for what it hands out.
void ServeAll(LocalServer& server, const std::filesystem::path& project);

}  // namespace servers
