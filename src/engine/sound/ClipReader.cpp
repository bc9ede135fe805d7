#include "engine/sound/ClipReader.h"

#include "engine/sound/SoundFile.h"

#include <algorithm>
#include <span>
#include <utility>

namespace engine {

ClipReader::ClipReader(std::shared_ptr<const Clip> clip)
    : _clip(std::move(clip)), _channels(static_cast<std::size_t>(_clip->Channels)) {
    if (_clip->File) return;
    _samples = _clip->Samples.data();
    _frames = _clip->Frames();
}

ClipReader::~ClipReader() = default;
ClipReader::ClipReader(ClipReader&&) noexcept = default;
ClipReader& ClipReader::operator=(ClipReader&&) noexcept = default;

void ClipReader::ReadTo(std::size_t frame) {
    if (!_file) {
        _file = std::make_unique<SoundFile>(_clip->File->Bytes);
        ReadPiece();
        _first = InPiece(0);
        _hasBegun = true;
    } else if (frame < _from) {
        _file->Rewind();
        _from = _frames = 0;
    }
    while (frame - _from >= _frames) ReadPiece();
}

void ClipReader::ReadPiece() {
    // The last sound frame of each decoded piece is kept: a slowed sound needs values between it and the
    // first one of the next piece.
    const std::size_t kept = std::min<std::size_t>(_frames, 1);
    _from += _frames - kept;
    _piece.erase(_piece.begin(), _piece.end() - static_cast<std::ptrdiff_t>(kept * _channels));

    const auto format = _file->Check();
    const bool isReadable = format && format->Channels == _clip->Channels;
    const auto next = isReadable ? _file->Next() : std::span<const std::int16_t>();
    constexpr std::size_t silentFrames = 1024;
    if (next.empty()) {
        _piece.resize(_piece.size() + silentFrames * _channels);
    } else {
        _piece.insert(_piece.end(), next.begin(), next.end());
    }
    _samples = _piece.data();
    _frames = _piece.size() / _channels;
}

}  // namespace engine
