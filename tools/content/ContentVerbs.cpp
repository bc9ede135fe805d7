#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/data/ValueText.h"
#include "engine/run/Tasks.h"
#include "tools/Verbs.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/EventMaker.h"
#include "tools/content/TemplateTrial.h"
#include "tools/content/TournamentCheck.h"

#include <array>
#include <cstdio>
#include <iterator>
#include <set>
#include <stdexcept>

namespace tools {

namespace {

/// The folder that an argument names, without the slash that shells add at its end: the folder's name is also
/// the event's name.
engine::Path FolderOf(const std::string& argument) {
    const engine::Path folder = engine::Path(argument).lexically_normal();
    if (!std::filesystem::is_directory(folder)) throw std::runtime_error(argument + " is no folder");
    return folder.has_filename() ? folder : folder.parent_path();
}

/// Makes the packages of the event or tournament in this folder, or of all below it. Returns their number.
int MakeAll(const engine::Path& folder) {
    if (IsTournament(folder)) {
        OrStop(MakePackage(folder, "servers/resources/tournaments_" + folder.filename().string()));
        return 1;
    }
    if (engine::Files().Exists(folder / "event.xml")) {
        MakeEvent(folder, MadeEvent(folder));
        return 1;
    }
    int made = 0;
    for (const std::string& name : engine::Files().List(folder)) {
        if (std::filesystem::is_directory(folder / name)) made += MakeAll(folder / name);
    }
    return made;
}

int MakeContent(Arguments arguments) {
    if (arguments.size() > 2) return 2;
    if (arguments.size() == 2) {
        OrStop(MakePackage(arguments[0], arguments[1]));
        return 0;
    }
    const engine::Path folder = arguments.empty() ? "content/events" : FolderOf(arguments[0]);
    if (MakeAll(folder) == 0) throw std::runtime_error("there is no event.xml in " + folder.string());
    return 0;
}

/// A fault such as "texts.xml:3: …", with the file's path from the current folder. Terminals and editors can
/// open such a path.
std::string FromHere(const engine::Path& folder, const std::string& fault) {
    const std::string file = fault.substr(0, fault.find(':'));
    // The file is in the event's folder or, like calendar.xml, beside it.
    for (const engine::Path& place : {folder, folder.parent_path()}) {
        if (!engine::Files().Exists(place / file)) continue;
        const std::string path = std::filesystem::proximate(place / file);
        return (path.starts_with("..") ? (place / file).string() : path) + fault.substr(file.size());
    }
    return fault;
}

int Print(const Findings& findings, const engine::Path& folder) {
    for (const std::string& fault : findings.Faults()) std::printf("%s\n", FromHere(folder, fault).c_str());
    std::fflush(stdout);
    return findings.Faults().empty() ? 0 : 1;
}

int CheckFolder(const engine::Path& folder) {
    const engine::Path group = folder.parent_path().filename();
    const bool isGame = engine::Files().Exists(folder / "languages.xml");  // only the game has this file
    const bool isEvent = engine::Files().Exists(folder / "event.xml") || group == "events";
    const bool isAwardBook = group == "content" && folder.filename() == "awards";
    return Print(isGame                 ? CheckContent(folder)
                 : isEvent              ? CheckEvent(folder)
                 : IsTournament(folder) ? CheckTournament(folder)
                 : isAwardBook          ? CheckAwardBook(folder)
                                        : CheckPackage(folder),
        folder);
}

/// The folders below this one that are for servers: content/ has the awards and groups of packages.
std::set<std::string> PackagesBelow(const engine::Path& folder) {
    const std::string above = (folder / "").lexically_normal();
    const engine::Path content = engine::Paths().Shipped.parent_path() / "content";
    std::set<std::string> packages;
    for (const std::string& group : engine::Files().List(content)) {
        for (const std::string& name : engine::Files().List(content / group)) {
            const std::string package = content / group / name;
            if (package.starts_with(above) && std::filesystem::is_directory(package))
                packages.insert(package);
        }
    }
    if (const std::string awards = content / "awards"; awards.starts_with(above)) packages.insert(awards);
    return packages;
}

/// Checks each of these folders in a process of its own, because they take long, and meanwhile the game's
/// assets.
int CheckPackages(const std::set<std::string>& folders, bool withGame) {
    std::vector<engine::ProcessResult> results(folders.size());
    std::vector<engine::TaskOf<void>> checks;
    for (const std::string& folder : folders) {
        checks.push_back(engine::Tasks().Run([&folder, &result = results[checks.size()]] {
            result = engine::RunProcess(
                {std::filesystem::read_symlink("/proc/self/exe"), "content", "check", folder});
        }));
    }
    int code = 0;
    std::set<std::string> said;  // printed lines: each event's check finds the calendar's faults again
    if (withGame) {
        const engine::Path assets = engine::Paths().Shipped;
        const Findings game = CheckContent();
        code = Print(game, assets);
        for (const std::string& fault : game.Faults()) said.insert(FromHere(assets, fault));
    }
    for (std::size_t i = 0; i < checks.size(); ++i) {
        checks[i].Wait();
        if (results[i].ExitCode != 0) code = 1;
        if (results[i].ExitCode < 0)
            std::printf("%s: its check died\n", std::next(folders.begin(), static_cast<int>(i))->c_str());
        for (std::string_view output = results[i].Output; !output.empty();) {
            const std::string line(engine::TakeUntil('\n', output));
            if (said.insert(line).second) std::printf("%s\n", line.c_str());
        }
    }
    return code;
}

int CheckAny(Arguments arguments) {
    if (arguments.size() > 1) return 2;
    const engine::Path project = engine::Paths().Shipped.parent_path();
    engine::Path folder = arguments.empty() ? project : std::filesystem::canonical(FolderOf(arguments[0]));
    // Levels and art are checked with their event.
    if (engine::Files().Exists(folder.parent_path() / "event.xml")) folder = folder.parent_path();
    const auto packages = PackagesBelow(folder);
    return packages.empty() ? CheckFolder(folder)
                            : CheckPackages(packages, std::filesystem::equivalent(folder, project));
}

}  // namespace

int Content(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"make",
            "[FOLDER [FILE]]: all packages of that live event or tournament, of all below that folder, or of "
            "each event; the local servers have them at once. With a file: a package of all that lies there",
            &MakeContent,
            true},
        Verb{"check",
            "[FOLDER]: what is wrong with all that ships, or with what lies in that folder",
            &CheckAny},
        Verb{"try",
            "FILE TEMPLATE...: templates of a package in a game of their own, as the check does it",
            &TryTemplates},
    };
    return RunOneOf(verbs, arguments, "fletch content");
}

}  // namespace tools
