#include "tools/Verbs.h"

#include "engine/data/Files.h"

#include <array>
#include <cstdio>

namespace tools {

int Awards(Arguments);
int Bench(Arguments);
int Content(Arguments);
int Films(Arguments);
int House(Arguments);
int Levels(Arguments);
int Pack(Arguments);
int PlayMonth(Arguments);
int Record(Arguments);
int Sheet(Arguments);
int Sounds(Arguments);

std::span<const Verb> AllVerbs() {
    static constexpr std::array verbs{
        Verb{"awards", "export|import DATA FILE: carries a player's awards to another machine", &Awards},
        Verb{"bench", "[NAME]: one line a figure, as NAME VALUE UNIT", &Bench, true},
        Verb{"content",
            "make|check [FOLDER]: packages, and what is wrong with texts, templates, pictures …",
            &Content},
        Verb{"films",
            "check|keep [NAME...]: whether plays of the tests still look like their films in tests/films",
            &Films,
            true},
        Verb{"record",
            "print FILE: any save or stored record as text; list FOLDER: its saves and their copies",
            &Record},
        Verb{"house", "check [SOURCES]: each include that points the wrong way", &House, true},
        Verb{"levels",
            "make|check|draw|watch|grade|screens|order|pack [LEVELS]: see tools/levels/README.md",
            &Levels,
            true},
        Verb{"month",
            "[DAYS] [--pictures FOLDER]: plays as people do, and tells what came between two levels",
            &PlayMonth,
            true},
        Verb{"pack", "make|list|extract: packages of many small files", &Pack},
        Verb{
            "sheet", "WINDOW: pictures of it on all devices, in all themes and some languages", &Sheet, true},
        Verb{"sounds",
            "make [FOLDER] | measure FILE...: renders sounds from the folder's notes.txt; how loud they are",
            &Sounds,
            true},
    };
    return verbs;
}

int RunOneOf(std::span<const Verb> verbs, Arguments arguments, const std::string& program) {
    const std::string name = arguments.empty() ? "help" : arguments[0];
    for (const Verb& verb : verbs) {
        if (name != verb.Name) continue;
        if (verb.IsForProject && !std::filesystem::exists("assets/languages.xml"))
            throw std::runtime_error("call it in the project's folder, where assets/ is");
        const int code = verb.Run(arguments.subspan(1));
        if (code == 2) std::printf("%s %s %s\n", program.c_str(), verb.Name, verb.Help);
        return code;
    }
    for (const Verb& verb : verbs) std::printf("%s %s %s\n", program.c_str(), verb.Name, verb.Help);
    return name == "help" ? 0 : 2;
}

std::string ReadTextFile(const std::filesystem::path& file) {
    std::string text = OrStop(engine::Files().Read(file));
    std::erase(text, '\r');
    return text;
}

std::string GameProgram() {
    const auto tools = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    return tools.parent_path() / "src" / "fletchwork";
}

}  // namespace tools
