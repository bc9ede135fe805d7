#include "engine/net/HttpSink.h"

#include "engine/base/Format.h"

#include <zlib.h>

#include <cerrno>
#include <cstring>

namespace engine {

HttpSink::~HttpSink() {
    End(false);
}

void HttpSink::Begin() {
    if (!IsFile()) return;
    _partial = Files().Unfinished(_path);
    std::error_code fault;
    std::filesystem::create_directories(_path.parent_path(), fault);
    _file = std::fopen(_partial.c_str(), "wb");
    if (!_file) Refuse();
}

void HttpSink::Refuse() {
    if (_error.empty()) _error = "can't write " + _partial.string() + ": " + std::strerror(errno);
}

bool HttpSink::Write(std::string_view bytes) {
    if (!_error.empty()) return false;
    _size += bytes.size();
    _crc = static_cast<std::uint32_t>(
        ::crc32_z(_crc, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
    if (!IsFile()) {
        _body.append(bytes);
        return true;
    }
    if (std::fwrite(bytes.data(), 1, bytes.size(), _file) != bytes.size()) Refuse();
    return _error.empty();
}

bool HttpSink::End(bool isWhole) {
    const auto compare = [this](const char* what, std::uint64_t has, std::uint64_t need) {
        if (need == 0 || has == need || IsOther()) return;
        _difference =
            Format("File has wrong {0} after download. has: {1}. need {2}. remove", what, has, need);
    };
    if (isWhole) {
        compare("size", _size, _wantedSize);
        compare("crc", _crc, _wantedCrc);
        isWhole = !IsOther();
    }
    if (_file) {
        if (std::fclose(_file) != 0) Refuse();
        _file = nullptr;
        if (isWhole && _error.empty()) {
            if (const auto moved = Files().Move(_partial, _path); !moved) _error = moved.Fault();
        }
        std::error_code gone;
        // The unfinished file is still there only if something went wrong.
        std::filesystem::remove(_partial, gone);
    }
    return _error.empty() && !IsOther();
}

}  // namespace engine
