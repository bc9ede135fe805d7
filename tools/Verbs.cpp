#include "tools/Verbs.h"

#include <array>

namespace tools {

int Help(Arguments);
int House(Arguments);

std::span<const Verb> AllVerbs() {
    static constexpr std::array verbs{
        Verb{"help", "what this program can do", &Help},
        Verb{"house", "check [SOURCES]: each include that points the wrong way", &House},
    };
    return verbs;
}

}  // namespace tools
