#include "servers/ResourceDelivery.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "platform/delivery/WharfRecords.h"
#include "servers/AllServers.h"

#include <cctype>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <optional>

namespace servers {

namespace {

std::string AsAddress(const std::string& path) {
    std::string address;
    for (const char c : path) {
        if (std::isalnum(static_cast<unsigned char>(c)) || std::strchr("-._~/", c)) {
            address += c;
        } else {
            char code[4];
            std::snprintf(code, sizeof(code), "%%%02X", static_cast<unsigned char>(c));
            address += code;
        }
    }
    return address;
}

constexpr const char* DeliveryNetworks[] = {"/cdn1", "/cdn2"};

/// Reads the file with this resource id. An id that leads out of the folder gives none.
std::optional<std::string> FileIn(const std::filesystem::path& folder, const std::string& id) {
    const std::filesystem::path path = std::filesystem::path(id).lexically_normal();
    return path.is_absolute() || path.empty() || *path.begin() == ".." ? std::nullopt
                                                                       : ReadFile(folder / path);
}

/// The game's files that have a newer version here.
std::string ContentAnswer(const std::filesystem::path& folder, const platform::ResourcesRequest& request) {
    constexpr std::int32_t lifetime = 7 * 24 * 3600;
    platform::ResourcesResponseModelV2 answer;
    for (const auto& [id, tag] : request.Resources) {
        const auto file = FileIn(folder, id);
        const std::string mark = MarkOf(file.value_or(""));
        if (file && tag != mark)
            answer.Value.push_back({id, mark, AsAddress(id), lifetime, core::Crc32Algorithm::Compute(*file)});
    }
    return *core::WriteRecord(answer);
}

}  // namespace

void AddResourceDelivery(LocalServer& server, const std::filesystem::path& folder) {
    const std::string root = ResourceDeliveryRoot;
    server.Get(root + "coord", [url = server.Url()](const httplib::Request&, httplib::Response& response) {
        platform::CoordResponseModelV2 answer{.Success = true};
        for (const char* network : DeliveryNetworks) answer.Content.Cdns.push_back(url + network);
        Answer(response, *core::WriteRecord(answer));
    });
    server.Post(root + "content", [folder](const httplib::Request& request, httplib::Response& response) {
        const auto known = core::ReadRecord<platform::ResourcesRequest>(request.body);
        if (!known) return void(response.status = 400);
        Answer(response, ContentAnswer(folder, *known));
    });
    for (const std::string network : DeliveryNetworks) {
        server.Get(network + "/(.+)", [folder](const httplib::Request& request, httplib::Response& response) {
            Answer(response, FileIn(folder, request.matches[1]));
        });
    }
}

void ServeResourceDelivery(LocalServer& server, const std::filesystem::path& project) {
    AddResourceDelivery(server, project / "servers" / "resources");
}

}  // namespace servers
