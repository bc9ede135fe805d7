#pragma once

#include "servers/LocalServer.h"

#include <filesystem>

namespace servers {

/// Answers which of the game's files have a newer version, and delivers these over two content networks:
///   GET  <root>coord    the addresses of the networks
///   POST <root>content  the game's files with their entity tags; the answer lists the files to download
///   GET  <network>/<resource id>
/// Each file in the folder is a resource, and its path there is the id. Changes are delivered at once.
void AddResourceDelivery(LocalServer& server, const std::filesystem::path& folder);

/// The path of the resource delivery below the server's address.
inline constexpr const char* ResourceDeliveryRoot = "/api/v2/";

}  // namespace servers
