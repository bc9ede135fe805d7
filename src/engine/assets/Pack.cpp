#include "engine/assets/Pack.h"

namespace engine {

Result<std::shared_ptr<const Pack>> Pack::Open(const Path& file) {
    auto bytes = Files().Read(file);
    if (!bytes) return Fail(bytes.Fault());
    return Open(std::move(*bytes));
}

Result<std::shared_ptr<const Pack>> Pack::Open(std::string bytes) {
    auto zip = ZipReader::Open(std::move(bytes));
    if (!zip) return Fail(zip.Fault());
    return std::shared_ptr<const Pack>(new Pack(std::move(*zip)));
}

}  // namespace engine
