#include "core/data/GZipUtils.h"

#include "engine/data/Zip.h"

namespace core {

std::string GZipUtils::Compress(std::string_view bytes) {
    return engine::GzipPack(bytes);
}

engine::Result<std::string> GZipUtils::Decompress(std::string_view bytes, std::size_t limit) {
    return bytes.empty() ? std::string() : engine::GzipUnpack(bytes, limit);
}

}  // namespace core
