#include "servers/ResourceDelivery.h"

#include "core/serializer/Records.h"
#include "platform/delivery/WharfRecords.h"
#include "servers/AllServers.h"

#include <zlib.h>

#include <cctype>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <optional>
#include <sstream>
#include <stdexcept>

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

std::uint32_t Crc(const std::string& bytes) {
    return static_cast<std::uint32_t>(
        crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), static_cast<uInt>(bytes.size())));
}

/// Names a version of a file. Not by its CRC alone: all files that end with their own CRC have the same one.
std::string Tag(const std::string& bytes) {
    const auto sum =
        adler32(1, reinterpret_cast<const Bytef*>(bytes.data()), static_cast<uInt>(bytes.size()));
    return "\"" + std::to_string(Crc(bytes)) + "-" + std::to_string(sum) + "\"";
}

constexpr const char* networks[] = {"/cdn1", "/cdn2"};

std::optional<std::string> ReadFile(const std::filesystem::path& folder, const std::string& id) {
    const std::filesystem::path path = std::filesystem::path(id).lexically_normal();
    if (path.is_absolute() || path.empty() || *path.begin() == "..") return std::nullopt;
    std::ifstream file(folder / path, std::ios::binary);
    if (!file || std::filesystem::is_directory(folder / path)) return std::nullopt;
    std::ostringstream content;
    content << file.rdbuf();
    return content.str();
}

std::string CoordAnswer(const std::string& url) {
    platform::CoordResponseModelV2 answer{.Success = true};
    for (const char* network : networks) answer.Content.Cdns.push_back(url + network);
    return core::WriteRecord(answer).ValueOr("");
}

/// Those of the game's files that have a newer version here. Throws when the request can't be read.
std::string ContentAnswer(const std::filesystem::path& folder, const std::string& body) {
    constexpr std::int32_t lifetime = 7 * 24 * 3600;
    const auto request = core::ReadRecord<platform::ResourcesRequest>(body);
    if (!request) throw std::runtime_error(request.Fault().Reason);
    platform::ResourcesResponseModelV2 answer;
    for (const auto& [id, tag] : request->Resources) {
        const auto file = ReadFile(folder, id);
        if (!file) continue;
        const std::uint32_t crc = Crc(*file);
        const std::string current = Tag(*file);
        if (tag != current) answer.Value.push_back({id, current, AsAddress(id), lifetime, crc});
    }
    return core::WriteRecord(answer).ValueOr("");
}

}  // namespace

void AddResourceDelivery(LocalServer& server, const std::filesystem::path& folder) {
    constexpr auto bytes = "application/octet-stream";
    const std::string root = ResourceDeliveryRoot;
    server.Get(root + "coord", [url = server.Url()](const httplib::Request&, httplib::Response& response) {
        response.set_content(CoordAnswer(url), bytes);
    });
    server.Post(root + "content", [folder](const httplib::Request& request, httplib::Response& response) {
        try {
            response.set_content(ContentAnswer(folder, request.body), bytes);
        } catch (const std::runtime_error&) {
            response.status = 400;
        }
    });
    for (const std::string network : networks) {
        server.Get(network + "/(.+)", [folder](const httplib::Request& request, httplib::Response& response) {
            if (const auto file = ReadFile(folder, request.matches[1])) {
                response.set_content(*file, bytes);
            } else {
                response.status = 404;
            }
        });
    }
}

void ServeResourceDelivery(LocalServer& server, const std::filesystem::path& project) {
    AddResourceDelivery(server, project / "servers" / "resources");
}

}  // namespace servers
