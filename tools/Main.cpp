#include "engine/base/Singletons.h"
#include "tools/Verbs.h"

#include <cstdio>
#include <exception>
#include <vector>

int main(int count, char** values) {
    engine::Singletons singletons;  // starts files and the log, as in the game
    const std::vector<std::string> arguments(values + 1, values + count);
    try {
        return tools::RunOneOf(tools::AllVerbs(), arguments, "fletch");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "fletch %s: %s\n", arguments.at(0).c_str(), error.what());
        return 1;
    }
}
