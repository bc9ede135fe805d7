#include "core/serializer/Bytes.h"
#include "engine/base/Format.h"
#include "engine/data/Zip.h"
#include "platform/packed/RPKDataPacker.h"
#include "platform/packed/RPKPackageParser.h"
#include "tools/Verbs.h"

#include <array>
#include <cstdio>
#include <map>
#include <optional>
#include <vector>

namespace tools {

namespace {

// Packages have one of two formats: archives with pictures, texts and templates, which `./fletch content
// make` makes, and packed records, such as levels.

struct Part {
    std::string Name;
    std::optional<std::string> Bytes;  // the entry's content; none: it is damaged
};

bool IsArchive(std::string_view bytes) {
    return bytes.starts_with("PK");
}

std::vector<Part> PartsOfArchive(std::string bytes, const std::string& file) {
    const auto pack = OrStop(engine::ZipReader::Open(std::move(bytes)), file + ": ");
    std::vector<Part> parts;
    for (const std::string& name : pack.Names()) {
        auto part = pack.Read(name);
        parts.push_back({name, part ? std::optional(std::move(*part)) : std::nullopt});
    }
    return parts;
}

/// Opens a package of records. A pack of levels has a version before the package.
platform::RPKPackageParser OpenRecords(const std::string& bytes, const std::string& file) {
    constexpr std::size_t version = 4;
    const bool isPlain = core::ByteReader(bytes).UInt16() == platform::Constants::RpkResourceDefinition;
    platform::RPKPackageParser package;
    if (!package.Initialize(isPlain || bytes.size() < version ? bytes : bytes.substr(version)))
        throw std::runtime_error(file + " is no package, or a damaged one");
    return package;
}

/// The names of the entries in a package, by their hashes. Packages only have the hashes. The names come from
/// a list in the package, or are numbers, as for levels.
std::map<std::uint32_t, std::string> NamesIn(const platform::RPKPackageParser& package) {
    std::map<std::uint32_t, std::string> names;
    for (int i = 0; i < 100'000; ++i) {
        names.emplace(platform::HashValue::Hash(std::to_string(i)), std::to_string(i));
    }
    if (const auto content = package.FindContent()) {
        for (const auto& resource : content->Resources) {
            names[platform::HashValue::Hash(resource.Name)] = resource.Name;
        }
    }
    return names;
}

int PackFolder(Arguments arguments) {
    if (arguments.size() != 2) return 2;
    // The packer leaves its list in the folder. It must go, or the next package would contain it.
    const engine::Path list = engine::Path(arguments[0]) / platform::RpkContentData::FileName;
    const auto before = engine::Files().Read(list);
    const auto packed = platform::RPKDataPacker().PackData(arguments[0], arguments[1]);
    OrStop(before ? engine::Files().Write(list, *before) : engine::Files().Remove(list));
    OrStop(packed);
    std::printf("%s: packed records; what the game downloads for events and tournaments comes from "
                "./fletch content make\n",
        arguments[1].c_str());
    return 0;
}

int List(Arguments arguments) {
    if (arguments.size() != 1) return 2;
    const std::string bytes = OrStop(engine::Files().Read(arguments[0]));
    std::vector<Part> parts;
    if (IsArchive(bytes)) {
        parts = PartsOfArchive(bytes, arguments[0]);
    } else {
        const auto package = OpenRecords(bytes, arguments[0]);
        const auto names = NamesIn(package);
        for (const auto& header : package.Resources()) {
            const auto name = names.find(header.HashName);
            parts.push_back({name != names.end() ? name->second : engine::Format("#{0:X8}", header.HashName),
                package.ResourceBytes(header.HashName)});
        }
    }
    std::printf("%s: %s\n", arguments[0].c_str(), IsArchive(bytes) ? "an archive" : "packed records");
    for (const auto& [name, part] : parts) {
        const std::string size = part ? std::to_string(part->size()) + " bytes" : "damaged";
        std::printf("%s %s\n", name.c_str(), size.c_str());
    }
    return 0;
}

int Extract(Arguments arguments) {
    if (arguments.size() != 2) return 2;
    const std::string bytes = OrStop(engine::Files().Read(arguments[0]));
    if (!IsArchive(bytes)) {
        const auto package = OpenRecords(bytes, arguments[0]);
        OrStop(package.FindContent() ? package.UnpackByContentFile(arguments[1])
                                     : package.UnpackByHashes(arguments[1]));
        return 0;
    }
    for (const auto& [name, part] : PartsOfArchive(bytes, arguments[0])) {
        const auto file = engine::FileStore::Inside(arguments[1], name);
        if (!file) throw std::runtime_error("'" + name + "' leads out of the folder");
        if (!part) throw std::runtime_error("'" + name + "' is damaged");
        OrStop(engine::Files().Write(*file, *part));
    }
    return 0;
}

}  // namespace

int Pack(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"make", "FOLDER FILE: all files of the folder as packed records, such as levels", &PackFolder},
        Verb{"list", "FILE: what is in a package of either kind, or in a level pack", &List},
        Verb{"extract",
            "FILE FOLDER: as files again, named by hashes if the package doesn't know better",
            &Extract},
    };
    return RunOneOf(verbs, arguments, "fletch pack");
}

}  // namespace tools
