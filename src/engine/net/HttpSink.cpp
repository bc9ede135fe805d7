#include "engine/net/HttpSink.h"

#include "engine/base/Format.h"

#include <zlib.h>

#include <utility>

namespace engine {

HttpSink::~HttpSink() {
    End(false);
}

void HttpSink::Begin() {
    if (!IsFile()) return;
    _partial = Files().Unfinished(_path);
    (void)Write({});  // an empty body makes a file, too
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
    if (const auto written = Files().AppendSpare(_partial, bytes); !written)
        _error = "can't write " + written.Fault();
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
    if (!_partial.empty()) {
        if (isWhole && _error.empty()) {
            if (const auto moved = Files().Move(_partial, _path); !moved) _error = moved.Fault();
        }
        // The unfinished file is still there only if something went wrong.
        (void)Files().Remove(std::exchange(_partial, {}));
    }
    return _error.empty() && !IsOther();
}

}  // namespace engine
