#include "engine/base/Singletons.h"
#include "tools/Verbs.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/EventMaker.h"
#include "tools/levels/LevelFolder.h"
#include "tools/levels/LevelPack.h"

#include <cstdio>
#include <stdexcept>
#include <string>
#include <vector>

// Makes levels and packages in each build. People use `./fletch levels` and `./fletch content`, which can do
// the same and much more.
int main(int count, char** values) {
    engine::Singletons singletons;  // starts files and the log, as in the game
    const std::vector<std::string> words(values + 1, values + count);
    try {
        const std::string& what = words.at(0);
        if (what == "levels") {
            tools::MakePack({words.at(1)}, words.at(2));
        } else if (what == "order") {
            tools::MakeOrder({words.at(1)}, words.at(2));
        } else if (what == "calendar") {
            tools::MakePack({.Path = words.at(1), .HasMonths = true}, words.at(2));
        } else if (what == "package") {
            tools::OrStop(tools::MakePackage(words.at(1), words.at(2)));
        } else if (what == "event") {
            tools::MakeEvent(words.at(1), tools::MadeEvent(words.at(1)));
        } else {
            throw std::runtime_error("unknown: " + what);
        }
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
