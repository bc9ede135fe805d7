#include "engine/base/Services.h"
#include "tools/Verbs.h"

#include <cstdio>
#include <exception>
#include <vector>

int main(int count, char** values) {
    engine::Services services;  // files and the log, as the game has them
    const std::vector<std::string> arguments(values + 1, values + count);
    const std::string name = arguments.empty() ? "help" : arguments[0];
    for (const tools::Verb& verb : tools::AllVerbs()) {
        if (verb.Name != name) continue;
        try {
            return verb.Run(tools::Arguments(arguments).subspan(arguments.empty() ? 0 : 1));
        } catch (const std::exception& error) {
            std::fprintf(stderr, "fletch %s: %s\n", name.c_str(), error.what());
            return 1;
        }
    }
    std::fprintf(stderr, "fletch: no '%s'\n", name.c_str());
    tools::Help({});
    return 2;
}
