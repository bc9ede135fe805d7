#include "tools/Verbs.h"

#include "tools/levels/LevelVerbs.h"

#include <array>

namespace tools {

int Help(Arguments);

std::span<const Verb> AllVerbs() {
    static constexpr std::array verbs{
        Verb{"help", "what this program can do", &Help},
        Verb{"levels", "make|check|draw|order", &Levels},
    };
    return verbs;
}

}  // namespace tools
