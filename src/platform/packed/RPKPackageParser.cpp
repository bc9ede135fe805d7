#include "platform/packed/RPKPackageParser.h"

#include "engine/base/Format.h"
#include "engine/data/Json.h"

namespace platform {

std::optional<RpkContentData> RPKPackageParser::FindContent() {
    const auto read = [this](std::uint32_t hash) -> std::optional<RpkContentData> {
        auto content = engine::FromJson<RpkContentData>(ResourceBytes(hash).value_or(""));
        return content ? std::optional(std::move(*content)) : std::nullopt;
    };
    const std::uint32_t usual = HashValue::Hash(RpkContentData::ResourceName);
    if (ContainsHash(usual)) return read(usual);
    for (const RPKResourceHeader& header : Resources()) {
        if (auto content = read(header.HashName); content && !content->Resources.empty()) return content;
    }
    return std::nullopt;
}

engine::Result<void> RPKPackageParser::UnpackByContentFile(const engine::Path& destination) {
    const auto content = FindContent();
    if (!content) return engine::Fail("the package doesn't say what it was made of");
    for (const RpkContentResource& resource : content->Resources) {
        const auto file = engine::FileStore::Inside(
            destination, std::string_view(resource.Path).substr(resource.Path.starts_with('/')));
        if (!file) return engine::Fail(engine::Format("'{0}' leads out of the folder", resource.Path));
        const auto bytes = ResourceBytes(resource.Name);
        if (!bytes) return engine::Fail(engine::Format("'{0}' is missing or damaged", resource.Name));
        if (const auto written = engine::Files().Write(*file, *bytes); !written) return written;
    }
    return {};
}

engine::Result<void> RPKPackageParser::UnpackByHashes(const engine::Path& destination) {
    for (const RPKResourceHeader& header : Resources()) {
        const auto bytes = ResourceBytes(header.HashName);
        if (!bytes) return engine::Fail(engine::Format("{0} is damaged", header.HashName));
        const auto written = engine::Files().Write(destination / std::to_string(header.HashName), *bytes);
        if (!written) return written;
    }
    return {};
}

}  // namespace platform
