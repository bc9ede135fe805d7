#include "engine/draw/BuiltPrograms.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"

#include <GLES3/gl3.h>
#include <zlib.h>

#include <cstdlib>
#include <initializer_list>
#include <string_view>
#include <utility>

namespace engine {

namespace {

Path FileOf(const std::string& name) {
    return Paths().Persistent.parent_path() / "shaders" / name;
}

/// One line says what the rest is. The sum is right only for a whole program, of this driver and source.
std::string HeadFor(unsigned format, std::string_view built, std::string_view source) {
    const auto text = [](unsigned name) {
        return std::string_view(reinterpret_cast<const char*>(glGetString(name)));
    };
    unsigned long sum = 0;
    for (const std::string_view part : {text(GL_RENDERER), text(GL_VERSION), source, built}) {
        sum = crc32(sum, reinterpret_cast<const Bytef*>(part.data()), static_cast<uInt>(part.size()));
    }
    return Format("{0} {1}\n", format, sum);
}

}  // namespace

bool BuiltPrograms::Load(unsigned program, const std::string& name, const std::string& source) {
    const auto content = Files().Read(FileOf(name));
    const std::size_t end = content ? content->find('\n') : std::string::npos;
    if (end == std::string::npos) return false;
    const std::string_view built = std::string_view(*content).substr(end + 1);
    const auto format = static_cast<unsigned>(std::strtoul(content->c_str(), nullptr, 10));
    if (!content->starts_with(HeadFor(format, built, source))) return false;
    glProgramBinary(program, format, built.data(), static_cast<int>(built.size()));
    int isWhole = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isWhole);
    return isWhole;
}

void BuiltPrograms::Keep(unsigned program, const std::string& name, const std::string& source) {
    int size = 0;
    glGetProgramiv(program, GL_PROGRAM_BINARY_LENGTH, &size);
    if (size <= 0) return;  // a driver that gives none away
    std::string built(static_cast<std::size_t>(size), '\0');
    unsigned format = 0;
    glGetProgramBinary(program, size, &size, &format, built.data());
    built.resize(static_cast<std::size_t>(size));
    Tasks().Run([file = FileOf(name), content = HeadFor(format, built, source) + built] {
        if (const auto kept = Files().Write(file, content); !kept) Log().Info(kept.Fault());
    });
}

}  // namespace engine
