#include "tools/Verbs.h"

#include <array>

namespace tools {

int Help(Arguments);

std::span<const Verb> AllVerbs() {
    static constexpr std::array verbs{
        Verb{"help", "what this program can do", &Help},
    };
    return verbs;
}

}  // namespace tools
