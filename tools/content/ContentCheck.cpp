#include "tools/content/ContentCheck.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "shell/startup/AllTypes.h"
#include "tools/Verbs.h"
#include "tools/content/EventMaker.h"

#include <array>
#include <cstdio>
#include <stdexcept>

namespace tools {

void Findings::Add(std::string_view file, int line, std::string_view text) {
    _faults.push_back(engine::Format("{0}:{1}: {2}", file, line, text));
}

void Findings::Note(std::string_view file, int line, std::string_view text) {
    _notes.push_back(engine::Format("{0}:{1}: {2}", file, line, text));
}

std::span<const ContentRule> ContentRules() {
    static constexpr std::array rules{
        ContentRule{"every file can be read, every template built", &CheckFiles},
        ContentRule{"every text is there in every language", &CheckTranslations},
        ContentRule{"the fonts have every letter of every text", &CheckLetters},
        ContentRule{"every text is used, and every used one is there", &CheckTextKeys},
        ContentRule{"every theme key is there, and every color in every theme", &CheckThemeKeys},
    };
    return rules;
}

namespace {

Findings CheckAll() {
    engine::Log().Silent = true;  // what is logged is found as well
    shell::RegisterAllTypes();
    Findings findings;
    for (const ContentRule& rule : ContentRules()) rule.Check(findings);
    return findings;
}

/// Without the slash that shells add at its end: an event is called as its folder.
engine::Path FolderOf(const std::string& argument) {
    const engine::Path folder = engine::Path(argument).lexically_normal();
    if (!argument.empty() && !std::filesystem::is_directory(folder))
        throw std::runtime_error(argument + " is no folder");
    return folder.has_filename() ? folder : folder.parent_path();
}

}  // namespace

Findings CheckContent(const engine::Path& assets) {
    engine::TestApp app;
    if (!assets.empty()) engine::Paths().Shipped = assets;
    return CheckAll();
}

Findings CheckPackage(const engine::Path& folder) {
    engine::TestApp app;
    engine::Paths().ShippedFirst = folder;
    const Findings all = CheckAll();
    Findings own;
    for (const std::string& fault : all.Faults()) {
        const engine::Path file = fault.substr(0, fault.find(':'));
        if (engine::Files().Exists(folder / file)) own.Add(fault);
    }
    return own;
}

int Content(Arguments arguments) {
    const bool isMake = !arguments.empty() && arguments[0] == "make" && arguments.size() <= 3;
    const bool isCheck = !arguments.empty() && arguments[0] == "check" && arguments.size() <= 3;
    if (isMake && arguments.size() < 3) {
        const auto folders =
            arguments.size() == 2 ? std::vector<engine::Path>{FolderOf(arguments[1])} : EventFolders();
        for (const engine::Path& folder : folders) MakeEvent(folder, MadeEvent(folder));
        return 0;
    }
    if (isMake) {
        const auto made = MakePackage(arguments[1], arguments[2]);
        if (!made) throw std::runtime_error(made.Fault());
        return 0;
    }
    if (!isCheck) {
        std::printf("fletch content make [FOLDER]: all packages of that live event, or of each; the local\n"
                    "  servers have them at once\n"
                    "fletch content make FOLDER FILE: a package of all that lies there\n"
                    "fletch content check [FOLDER] [--notes]: what is wrong with the game's assets, or a "
                    "package's\n");
        for (const ContentRule& rule : ContentRules()) std::printf("  %s\n", rule.Name);
        return 2;
    }
    const bool listsNotes = arguments.back() == "--notes";
    const engine::Path folder = FolderOf(arguments.size() > (listsNotes ? 2u : 1u) ? arguments[1] : "");
    // A whole game has its languages; a package takes them from there.
    const bool isPackage = !folder.empty() && !engine::Files().Exists(folder / "languages.xml");
    const bool isEvent = isPackage && engine::Files().Exists(folder / "event.xml");
    const Findings findings = isEvent     ? CheckEvent(folder)
                              : isPackage ? CheckPackage(folder)
                                          : CheckContent(folder);
    if (listsNotes) {
        for (const std::string& note : findings.Notes()) std::printf("note: %s\n", note.c_str());
    } else if (!findings.Notes().empty()) {
        std::printf("notes: %zu; --notes lists them\n", findings.Notes().size());
    }
    for (const std::string& fault : findings.Faults()) std::printf("%s\n", fault.c_str());
    return findings.Faults().empty() ? 0 : 1;
}

}  // namespace tools
