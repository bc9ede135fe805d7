#include "core/data/GZipUtils.h"
#include "core/data/ObjectText.h"
#include "engine/data/Files.h"
#include "shell/startup/AllTypes.h"
#include "tools/Verbs.h"
#include "tools/records/RecordText.h"

#include <cstdio>

namespace tools {

int Record(Arguments arguments) {
    if (arguments.size() != 2 || arguments[0] != "print") {
        std::fprintf(stderr, "fletch record print FILE\n");
        return 2;
    }
    shell::RegisterAllTypes();
    const char* file = arguments[1].c_str();
    const auto bytes = engine::Files().Read(file);
    if (!bytes) {
        std::fprintf(stderr, "%s\n", bytes.Fault().c_str());
        return 1;
    }
    const auto unpacked = core::GZipUtils::Decompress(*bytes);
    const std::string& content = unpacked ? *unpacked : *bytes;
    if (const auto object = core::ReadObjectText(content)) {
        std::printf("%s\n", object->c_str());
        return 0;
    }
    const auto text = RecordText(content);
    if (!text) {
        std::fprintf(stderr, "%s: byte %zu: %s\n", file, text.Fault().Offset, text.Fault().Reason.c_str());
        return 1;
    }
    std::fputs(text->c_str(), stdout);
    return 0;
}

}  // namespace tools
