#include "platform/packed/RPKDataPacker.h"

#include "core/serializer/Bytes.h"
#include "engine/base/Format.h"
#include "engine/data/Json.h"
#include "engine/data/Zip.h"

#include <limits>
#include <map>

namespace platform {

using engine::Format;

namespace {

/// The end of a file's name, from its last dot on. Empty if there is no dot, or if the name ends with it.
std::string ExtensionOf(const std::string& fileName) {
    const std::size_t dot = fileName.rfind('.');
    return dot == std::string::npos || dot + 1 == fileName.size() ? "" : fileName.substr(dot);
}

std::string Without(std::string text, const std::string& part) {
    for (std::size_t at; !part.empty() && (at = text.find(part)) != std::string::npos;) {
        text.erase(at, part.size());
    }
    return text;
}

/// Adds the files of a folder, then those of the folders in it. They are sorted by name, so that every
/// machine packs the same bytes.
void AddFolder(const engine::Path& folder, const std::string& prefix, RpkContentData& content) {
    RpkContentCategory category{prefix.substr(0, prefix.empty() ? 0 : prefix.size() - 1), 0};
    std::vector<std::string> folders;
    for (const std::string& name : engine::Files().List(folder)) {
        if (std::filesystem::is_directory(folder / name)) {
            folders.push_back(name);
            continue;
        }
        if (prefix.empty() && name == RpkContentData::FileName) continue;
        ++category.Count;
        const std::string extension = ExtensionOf(name);
        if (extension == name) continue;
        // The file's extension is removed wherever it occurs in the path, also in names of folders: existing
        // packages depend on that.
        content.Resources.push_back({Without(prefix + name, extension), "/" + prefix + name});
    }
    content.Categories.push_back(std::move(category));
    for (const std::string& name : folders) AddFolder(folder / name, prefix + name + "/", content);
}

}  // namespace

engine::Result<std::string> WritePackage(std::span<const RpkResource> resources,
    std::span<const RpkContentCategory> categories,
    RPKDataType type) {
    std::string tables, data;
    const auto add = [&tables](auto... numbers) { (core::AppendNumber(tables, numbers), ...); };
    add(Constants::RpkResourceDefinition,
        Constants::RpkFormatVersion,
        type,
        static_cast<std::uint32_t>(categories.size()),
        static_cast<std::uint32_t>(resources.size()));
    for (const RpkContentCategory& category : categories) {
        if (category.Count > std::numeric_limits<std::uint16_t>::max()) {
            return engine::Fail(Format("'{0}' has too many files", category.Category));
        }
        add(HashValue::Hash(category.Category), static_cast<std::uint16_t>(category.Count));
    }
    std::map<std::uint32_t, std::string> names;
    for (const RpkResource& resource : resources) {
        const std::uint32_t hash = HashValue::Hash(resource.Name);
        const auto [other, isNew] = names.emplace(hash, resource.Name);
        if (!isNew) {
            return engine::Fail(
                Format("'{0}' and '{1}' can't be told apart in a package", other->second, resource.Name));
        }
        add(hash, static_cast<std::uint32_t>(data.size()), static_cast<std::uint32_t>(resource.Bytes.size()));
        data += type == RPKDataType::Compressed ? engine::GzipPack(resource.Bytes) : resource.Bytes;
        if (data.size() > std::numeric_limits<std::uint32_t>::max()) {
            return engine::Fail("a package can't be larger than 4 GB");
        }
    }
    return tables + data;
}

engine::Result<RpkContentData> RPKDataPacker::CreateRpkDataContentFileData(const engine::Path& data) const {
    if (!std::filesystem::is_directory(data)) return engine::Fail("Wrong RpkData Directory");
    RpkContentData content;
    const engine::Path folder = std::filesystem::canonical(data);
    content.PackageName = folder.filename().string();
    if (!_skipContentFile) {
        content.Resources.push_back(
            {RpkContentData::ResourceName, std::string("/") + RpkContentData::FileName});
    }
    AddFolder(folder, "", content);
    const auto written = engine::Files().Write(folder / RpkContentData::FileName, engine::ToJson(content));
    if (!written) return engine::Fail(written.Fault());
    return content;
}

engine::Result<void> RPKDataPacker::PackData(const engine::Path& data, const engine::Path& output) const {
    if (output.empty()) return engine::Fail("Output directory was not selected");
    const auto content = CreateRpkDataContentFileData(data);
    if (!content) return engine::Fail(content.Fault());
    std::vector<RpkResource> resources;
    for (const RpkContentResource& resource : content->Resources) {
        auto bytes = engine::Files().Read(data / resource.Path.substr(1));
        if (!bytes) return engine::Fail(bytes.Fault());
        resources.push_back({resource.Name, std::move(*bytes)});
    }
    const auto package = WritePackage(resources, content->Categories);
    if (!package) return engine::Fail(package.Fault());
    return engine::Files().Write(output, *package);
}

}  // namespace platform
