#include "core/serializer/Bytes.h"
#include "engine/base/Format.h"
#include "platform/packed/RPKDataPacker.h"
#include "platform/packed/RPKPackageParser.h"
#include "tools/Verbs.h"

#include <array>
#include <cstdio>
#include <map>

namespace tools {

namespace {

/// Level packs have a version before the package.
bool Open(platform::RPKPackageParser& package, const std::string& file) {
    const std::string bytes = OrStop(engine::Files().Read(file));
    constexpr std::size_t version = 4;
    const bool isPlain = core::ByteReader(bytes).UInt16() == platform::Constants::RpkResourceDefinition;
    return package.Initialize(isPlain || bytes.size() < version ? bytes : bytes.substr(version)).Ok();
}

/// Packages know only hashes. The names come from the package's own list, or are numbers, as levels have.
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

int Make(Arguments arguments) {
    if (arguments.size() != 2) return 2;
    OrStop(platform::RPKDataPacker().PackData(arguments[0], arguments[1]));
    return 0;
}

int List(Arguments arguments) {
    if (arguments.size() != 1) return 2;
    platform::RPKPackageParser package;
    if (!Open(package, arguments[0])) return 1;
    const auto names = NamesIn(package);
    for (const auto& header : package.Resources()) {
        const auto name = names.find(header.HashName);
        const bool isSound = package.ResourceBytes(header.HashName).has_value();
        std::printf("%s %u bytes%s\n",
            name != names.end() ? name->second.c_str() : engine::Format("#{0:X8}", header.HashName).c_str(),
            header.Length,
            isSound ? "" : ", damaged");
    }
    return 0;
}

int Extract(Arguments arguments) {
    if (arguments.size() != 2) return 2;
    platform::RPKPackageParser package;
    if (!Open(package, arguments[0])) return 1;
    OrStop(package.FindContent() ? package.UnpackByContentFile(arguments[1])
                                 : package.UnpackByHashes(arguments[1]));
    return 0;
}

}  // namespace

int Pack(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"make", "FOLDER FILE: all files of the folder in one package", &Make},
        Verb{"list", "FILE: what is in a package or level pack", &List},
        Verb{"extract",
            "FILE FOLDER: as files again, named by hashes if the package doesn't know better",
            &Extract},
    };
    return RunOneOf(verbs, arguments, "fletch pack");
}

}  // namespace tools
