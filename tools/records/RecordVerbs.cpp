#include "core/data/ObjectText.h"
#include "core/storage/Backups.h"
#include "core/storage/LocalStorageLog.h"
#include "engine/base/Format.h"
#include "engine/data/Files.h"
#include "engine/data/Zip.h"
#include "shell/startup/AllTypes.h"
#include "tools/Verbs.h"
#include "tools/records/RecordText.h"

#include <array>
#include <cstdio>

namespace tools {

namespace {

int ListSaves(Arguments arguments) {
    if (arguments.size() != 1) return 2;
    if (!std::filesystem::is_directory(arguments[0]))
        throw std::runtime_error(arguments[0] + " is no folder");
    std::fputs(core::FilesInfo(arguments[0]).c_str(), stdout);
    return 0;
}

/// The newest copy of a save. The save "profile" has no file of this name, but copies such as
/// "profile_back03", which `list` shows.
engine::Path NewestOf(const engine::Path& save) {
    constexpr int all = 100;
    const engine::Path folder = save.has_parent_path() ? save.parent_path() : ".";
    if (engine::Files().Exists(save) || !std::filesystem::is_directory(folder)) return save;
    const auto copies = core::Backups::Find(folder / save.filename(), all).Files;
    return copies.empty() ? save : copies.back();
}

int PrintRecord(Arguments arguments) {
    if (arguments.size() != 1) return 2;
    shell::RegisterAllTypes();
    const engine::Path file = NewestOf(arguments[0]);
    const std::string bytes = OrStop(engine::Files().Read(file));
    const std::string content = engine::GzipUnpack(bytes).ValueOr(bytes);
    if (const auto object = core::ReadObjectText(content)) {
        std::printf("%s\n", object->c_str());
        return 0;
    }
    const auto text = RecordText(content);
    if (!text) {
        throw std::runtime_error(engine::Format("{0}: no stored record, or a damaged one. Byte {1}: {2}",
            file.string(),
            text.Fault().Offset,
            text.Fault().Reason));
    }
    std::fputs(text->c_str(), stdout);
    return 0;
}

}  // namespace

int Record(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"print",
            "FILE: any stored record as text; of a save, FOLDER/NAME, the newest copy",
            &PrintRecord},
        Verb{"list", "FOLDER: its saves and their copies", &ListSaves},
    };
    return RunOneOf(verbs, arguments, "fletch record");
}

}  // namespace tools
