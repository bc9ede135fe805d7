#pragma once

#include "engine/data/Files.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// Stores the body of one answer, in memory or in a file. The file appears only when it is complete. Keep
/// this object for as long as you need the body.
class HttpSink final {
public:
    HttpSink() = default;  // stores the body in memory
    // Stores the body in a file, which replaces an old one at the end.
    explicit HttpSink(Path file) : _path(std::move(file)) {}
    ~HttpSink();
    HttpSink(const HttpSink&) = delete;
    HttpSink& operator=(const HttpSink&) = delete;

    bool IsFile() const { return !_path.empty(); }
    const std::string& Body() const { return _body; }    // empty if stored in a file
    const std::string& Error() const { return _error; }  // why the body couldn't be stored
    /// Sets the size and checksum that the answer's body must have; 0 means any. A file that differs isn't
    /// kept.
    void Expect(std::uint64_t size, std::uint32_t crc) { _wantedSize = size, _wantedCrc = crc; }
    /// Whether the answer's body was complete, but its size or checksum was wrong. `Difference` says which,
    /// for the log.
    bool IsOther() const { return !_difference.empty(); }
    const std::string& Difference() const { return _difference; }
    std::uint32_t Crc() const { return _crc; }  // the checksum of all received bytes

    // ---- Used by `HttpRequest`
    void Begin();
    bool Write(std::string_view bytes);
    /// Called when the body of the answer ends. A file is kept only if `isWhole`. A body in memory stays in
    /// any case, because it may say why a request failed. Returns false if the body couldn't be stored or
    /// differs.
    bool End(bool isWhole);

private:
    Path _path;
    Path _partial;  // the unfinished file, while there is one
    std::string _body;
    std::string _error;
    std::uint64_t _wantedSize = 0, _size = 0;
    std::uint32_t _wantedCrc = 0, _crc = 0;
    std::string _difference;
};

}  // namespace engine
