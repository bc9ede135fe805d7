#include "tools/content/ContentCheck.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Keys.h"
#include "engine/debug/TestApp.h"
#include "shell/startup/AllTypes.h"
#include "tools/Verbs.h"
#include "tools/content/EventMaker.h"
#include "tools/content/TemplateTrial.h"
#include "tools/content/TournamentCheck.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <regex>
#include <set>
#include <stdexcept>

namespace tools {

void Findings::Add(std::string_view file, int line, std::string_view text) {
    Add(engine::Format("{0}:{1}: {2}", file, line, text));
}

void Findings::Add(std::string_view text) {
    // In "tutorial.xml:3: tutorial_1.xml:2: no asset …" the fault is in the second file.
    static const std::regex outerPlace(R"(^(\S+|[a-z ]+): (?=\S+\.\w+(:\d+)?: ))");
    const std::string fault = std::regex_replace(std::string(text), outerPlace, "");
    if (std::ranges::find(_faults, fault) == _faults.end()) _faults.push_back(fault);
}

void Findings::AddLast(std::string_view file, int line, std::string_view text) {
    _last.push_back(engine::Format("{0}:{1}: {2}", file, line, text));
}

void Findings::AddNew(const Findings& second) {
    // "card.xml:2: no asset 'art/lost.svg'" gives "card.xml:2" and "art/lost.svg".
    const auto what = [](const std::string& fault) {
        static const std::regex form(R"(^(\S+:\d+): [^']*'([^']+?)(\.xml)?'.*)");
        std::smatch parts;
        if (std::regex_match(fault, parts, form)) return parts.str(1) + parts.str(2);
        return fault.substr(0, fault.find(": "));
    };
    std::set<std::string> known;
    for (const std::string& fault : Faults()) {
        known.insert(what(fault));
        known.insert(fault.substr(0, fault.find(": ")));
    }
    for (const std::string& fault : second._faults) {
        if (!known.contains(what(fault))) Add(fault);
    }
    _last.insert(_last.end(), second._last.begin(), second._last.end());
    _notes.insert(_notes.end(), second._notes.begin(), second._notes.end());
}

void Findings::Note(std::string_view file, int line, std::string_view text) {
    _notes.push_back(engine::Format("{0}:{1}: {2}", file, line, text));
}

namespace {

constexpr void (*Rules[])(Findings& findings) = {
    &CheckFiles, &CheckTranslations, &CheckLetters, &CheckTextKeys, &CheckThemeKeys, &CheckSounds};

Findings CheckAll() {
    engine::Log().Silent = true;  // messages in the log are findings, too
    shell::RegisterAllTypes();
    (void)engine::Singleton<engine::KeysRead>();  // must listen before the first rule, which reads all files
    Findings findings;
    for (const auto rule : Rules) rule(findings);
    return findings;
}

/// Shells add a slash at the end of a folder. It must go, because an event has the name of its folder.
engine::Path FolderOf(const std::string& argument) {
    const engine::Path folder = engine::Path(argument).lexically_normal();
    if (!argument.empty() && !std::filesystem::is_directory(folder))
        throw std::runtime_error(argument + " is no folder");
    return folder.has_filename() ? folder : folder.parent_path();
}

}  // namespace

int LineOf(const engine::Path& file, std::initializer_list<std::string> words) {
    const std::string text = engine::Files().Read(file).ValueOr("");
    std::size_t at = text.npos;
    for (const std::string& word : words) at = std::min(at, text.find(word));
    const auto end = text.begin() + static_cast<std::ptrdiff_t>(at == text.npos ? 0 : at);
    return 1 + static_cast<int>(std::count(text.begin(), end, '\n'));
}

std::string WithLine(const engine::Path& folder, const std::string& fault) {
    std::smatch parts;
    static const std::regex form(R"(^([\w/]+\.xml): ((\w+).*))");
    if (!std::regex_match(fault, parts, form)) return fault;
    const std::string file = parts.str(1), thing = parts.str(3);
    const int line = LineOf(folder / file, {"<" + thing, " " + thing + "=", "\"" + thing + "\""});
    return engine::Format("{0}:{1}: {2}", file, line, parts.str(2));
}

Findings CheckContent(const engine::Path& assets) {
    engine::TestApp app;
    if (!assets.empty()) engine::Paths().Shipped = assets;
    Findings findings = CheckAll();
    CheckCalendar(engine::Paths().Shipped.parent_path() / "content/events", findings);
    return findings;
}

Findings CheckPackage(const engine::Path& folder) {
    engine::TestApp app;
    engine::Paths().ShippedFirst = folder;
    Findings findings = CheckAll();
    findings.Drop([&](const std::string& fault) {
        const engine::Path file = fault.substr(0, fault.find(':'));
        // A place in code has a full path.
        return file.is_absolute() || !engine::Files().Exists(folder / file);
    });
    return findings;
}

namespace {

int MakeContent(Arguments arguments) {
    if (arguments.size() > 2) return 2;
    if (arguments.size() == 2) {
        OrStop(MakePackage(arguments[0], arguments[1]));
        return 0;
    }
    if (arguments.size() == 1 && IsTournament(FolderOf(arguments[0]))) {
        const engine::Path folder = FolderOf(arguments[0]);
        OrStop(MakePackage(folder, "servers/resources/tournaments_" + folder.filename().string()));
        return 0;
    }
    for (const engine::Path& folder :
        arguments.empty() ? EventFolders() : std::vector<engine::Path>{FolderOf(arguments[0])}) {
        MakeEvent(folder, MadeEvent(folder));
    }
    return 0;
}

int CheckFolder(Arguments arguments) {
    std::vector<std::string> words(arguments.begin(), arguments.end());
    const bool listsNotes = std::erase(words, "--notes") > 0;
    if (words.size() > 1) return 2;
    const engine::Path folder = FolderOf(words.empty() ? "" : words[0]);
    // A package has no languages of its own, so the game's are used.
    const bool isPackage = !folder.empty() && !engine::Files().Exists(folder / "languages.xml");
    const bool isEvent =
        isPackage && (engine::Files().Exists(folder / "event.xml") ||
                         std::filesystem::absolute(folder).parent_path().filename() == "events");
    const Findings findings = isEvent                ? CheckEvent(folder)
                              : IsTournament(folder) ? CheckTournament(folder)
                              : isPackage            ? CheckPackage(folder)
                                                     : CheckContent(folder);
    if (listsNotes) {
        for (const std::string& note : findings.Notes()) std::printf("note: %s\n", note.c_str());
    } else if (!findings.Notes().empty()) {
        std::printf("notes: %zu; --notes lists them\n", findings.Notes().size());
    }
    for (const std::string& fault : findings.Faults()) std::printf("%s\n", fault.c_str());
    return findings.Faults().empty() ? 0 : 1;
}

}  // namespace

int Content(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"make",
            "[FOLDER [FILE]]: all packages of that live event or tournament, or of each event; the local "
            "servers have them at once. With a file: a package of all that lies there",
            &MakeContent,
            true},
        Verb{"check",
            "[FOLDER] [--notes]: what is wrong with the game's assets, a package's or an event's",
            &CheckFolder},
        Verb{"try",
            "FILE TEMPLATE...: templates of a package in a game of their own, as the check does it",
            &TryTemplates},
    };
    return RunOneOf(verbs, arguments, "fletch content");
}

}  // namespace tools
