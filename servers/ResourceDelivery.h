#pragma once

#include "servers/LocalServer.h"

#include <filesystem>

namespace servers {

/// Tells the game which of its files have a newer version, and delivers them over two content networks:
///   GET  <root>coord    where the networks are
///   POST <root>content  the game's files with their entity tags; the answer lists those to download
///   GET  <network>/<resource id>
/// Each file in the folder is a resource, its path there the id. Changes count at once.
void AddResourceDelivery(LocalServer& server, const std::filesystem::path& folder);

/// The service's root below the server's address.
inline constexpr const char* ResourceDeliveryRoot = "/api/v2/";

}  // namespace servers
