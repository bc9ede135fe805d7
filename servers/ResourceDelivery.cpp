#include "servers/ResourceDelivery.h"

#include <zlib.h>

#include <cctype>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <map>
#include <optional>
#include <sstream>
#include <stdexcept>

namespace servers {

namespace {

/// The records of this protocol: little-endian numbers, texts and lists with a 16-bit count before them.
class Writer {
public:
    template <class T>
    void Number(T value) {
        for (std::size_t i = 0; i < sizeof(T); ++i) {
            Bytes += static_cast<char>(static_cast<std::uint64_t>(value) >> (8 * i));
        }
    }
    void Text(const std::string& text) {
        Number(static_cast<std::uint16_t>(text.size()));
        Bytes += text;
    }
    std::string Bytes;
};

/// Each record carries a description of its fields before the content.
std::string Record(int kind, const std::string& description, const std::string& content) {
    constexpr std::uint32_t headLength = 19;
    Writer record;
    record.Number(std::uint8_t{1});
    record.Number(static_cast<std::uint16_t>(kind));
    record.Number(std::uint16_t{1});
    record.Number(headLength);
    record.Number(static_cast<std::uint16_t>(description.size()));
    record.Number(static_cast<std::uint32_t>(headLength + description.size()));
    record.Number(static_cast<std::uint32_t>(content.size()));
    return record.Bytes + description + content;
}

class Reader {
public:
    explicit Reader(const std::string& bytes) : _bytes(bytes) {}
    template <class T>
    T Number() {
        std::uint64_t value = 0;
        for (std::size_t i = 0; i < sizeof(T); ++i)
            value |= std::uint64_t{static_cast<unsigned char>(Next())} << (8 * i);
        return static_cast<T>(value);
    }
    std::string Text() {
        const auto length = Number<std::uint16_t>();
        if (_at + length > _bytes.size()) throw std::runtime_error("cut short");
        _at += length;
        return _bytes.substr(_at - length, length);
    }
    void GoTo(std::size_t at) { _at = at; }

private:
    char Next() {
        if (_at >= _bytes.size()) throw std::runtime_error("cut short");
        return _bytes[_at++];
    }
    const std::string& _bytes;
    std::size_t _at = 0;
};

std::map<std::string, std::string> ReadContentRequest(const std::string& body) {
    constexpr std::size_t contentPointerAt = 11;
    constexpr std::uint8_t requestClass = 6;
    Reader reader(body);
    reader.GoTo(contentPointerAt);
    reader.GoTo(reader.Number<std::uint32_t>());
    if (reader.Number<std::uint8_t>() != requestClass) throw std::runtime_error("another record");
    std::map<std::string, std::string> tags;
    for (int left = reader.Number<std::uint16_t>(); left > 0; --left) {
        const std::string id = reader.Text();
        tags[id] = reader.Text();
    }
    return tags;
}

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

/// Class 2 {errors: texts, success: bool, content: class 3} with class 3 {networks: texts}.
std::string CoordAnswer(const std::string& url) {
    const std::string description = "\x02\x03\x01\xD1\xD0\x02\xC8\x03\x03"
                                    "\x03\x01\x01\xD1\xD0";
    Writer content;
    content.Number(std::uint8_t{2});
    content.Number(std::uint16_t{0});
    content.Number(std::uint8_t{1});
    content.Number(static_cast<std::uint16_t>(std::size(networks)));
    for (const char* network : networks) content.Text(url + network);
    return Record(2, description, content.Bytes);
}

/// Class 4 {value: list of class 5} with class 5 {id, tag, address: text; lifetime, checksum: 32 bits}.
std::string ContentAnswer(const std::filesystem::path& folder, const std::string& request) {
    const std::string description = "\x04\x01\x01\xD1\x05"
                                    "\x05\x05\x01\xD0\x02\xD0\x03\xD0\x04\xCC\x05\xCD";
    constexpr std::int32_t lifetime = 7 * 24 * 3600;
    Writer entries;
    std::uint16_t count = 0;
    for (const auto& [id, tag] : ReadContentRequest(request)) {
        const auto file = ReadFile(folder, id);
        if (!file) continue;
        const std::uint32_t crc = Crc(*file);
        const std::string current = Tag(*file);
        if (tag == current) continue;
        ++count;
        entries.Text(id);
        entries.Text(current);
        entries.Text(AsAddress(id));
        entries.Number(lifetime);
        entries.Number(crc);
    }
    Writer content;
    content.Number(std::uint8_t{4});
    content.Number(count);
    return Record(4, description, content.Bytes + entries.Bytes);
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

}  // namespace servers
