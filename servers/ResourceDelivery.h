#pragma once

#include "servers/LocalServer.h"

#include <filesystem>
#include <optional>
#include <string>

namespace servers {

/// Tells the game which of its files have a newer version, and delivers them over two content networks:
///   GET  <root>coord    where the networks are
///   POST <root>content  the game's files with their entity tags; the answer lists those to download
///   GET  <network>/<resource id>
/// Each file in the folder is a resource, its path there the id. Changes count at once.
class ResourceDelivery {
public:
    ResourceDelivery(LocalServer& server, std::filesystem::path folder);

    static constexpr const char* Root = "/api/v2/";
    static constexpr const char* Networks[] = {"/cdn1", "/cdn2"};

private:
    std::optional<std::string> Read(const std::string& id) const;
    std::string Coord() const;
    std::string Content(const std::string& request) const;

    std::string _url;
    std::filesystem::path _folder;
};

}  // namespace servers
