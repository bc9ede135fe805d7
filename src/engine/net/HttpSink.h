#pragma once

#include "engine/data/Files.h"

#include <cstdint>
#include <cstdio>
#include <string>
#include <string_view>

namespace engine {

/// Takes the body of one answer: into memory, or into a file that appears whole or not at all.
/// Whoever asked keeps it as long as the body is of use.
class HttpSink final {
public:
    HttpSink() = default;                                     // memory
    explicit HttpSink(Path file) : _path(std::move(file)) {}  // replaces the file when all is well
    ~HttpSink();
    HttpSink(const HttpSink&) = delete;
    HttpSink& operator=(const HttpSink&) = delete;

    bool IsFile() const { return !_path.empty(); }
    const Path& File() const { return _path; }
    const std::string& Body() const { return _body; }    // empty for a file
    const std::string& Error() const { return _error; }  // why it couldn't be written
    /// What the body must be; 0 is unknown. Another one isn't kept.
    void Expect(std::uint64_t size, std::uint32_t crc) { _wantedSize = size, _wantedCrc = crc; }
    /// It came whole, and is another one. The difference is for the log.
    bool IsOther() const { return !_difference.empty(); }
    const std::string& Difference() const { return _difference; }
    std::uint32_t Crc() const { return _crc; }  // of all that came
    /// Drops the body. A request that still writes here fails.
    void Close();
    bool Closed() const { return _isClosed; }

    // ---- For the request
    void Begin();
    bool Write(std::string_view bytes);
    /// Keeps the file or removes what there is of it. False when it could not be kept.
    bool End(bool isWhole);

private:
    void Refuse();

    Path _path;
    Path _partial;
    std::FILE* _file = nullptr;
    std::string _body;
    std::string _error;
    std::uint64_t _wantedSize = 0, _size = 0;
    std::uint32_t _wantedCrc = 0, _crc = 0;
    std::string _difference;
    bool _isClosed = false;
};

}  // namespace engine
