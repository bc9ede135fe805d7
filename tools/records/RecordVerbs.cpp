#include "core/data/ObjectText.h"
#include "core/storage/LocalStorageLog.h"
#include "engine/data/Files.h"
#include "engine/data/Zip.h"
#include "shell/startup/AllTypes.h"
#include "tools/Verbs.h"
#include "tools/records/RecordText.h"

#include <cstdio>

namespace tools {

namespace {

int List(const engine::Path& folder) {
    if (!std::filesystem::is_directory(folder)) {
        std::fprintf(stderr, "%s: no folder\n", folder.c_str());
        return 1;
    }
    std::fputs(core::FilesInfo(folder).c_str(), stdout);
    return 0;
}

int Print(const char* file) {
    shell::RegisterAllTypes();
    const auto bytes = engine::Files().Read(file);
    if (!bytes) {
        std::fprintf(stderr, "%s\n", bytes.Fault().c_str());
        return 1;
    }
    const auto unpacked = engine::GzipUnpack(*bytes);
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

}  // namespace

int Record(Arguments arguments) {
    if (arguments.size() == 2 && arguments[0] == "print") return Print(arguments[1].c_str());
    if (arguments.size() == 2 && arguments[0] == "list") return List(arguments[1]);
    std::fprintf(stderr, "fletch record print FILE | list FOLDER\n");
    return 2;
}

}  // namespace tools
