#include "tools/house/Rules.h"

#include "engine/data/Files.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace tools {
namespace {

TEST(House, NamesEachIncludeThatPointsTheWrongWay) {
    const struct {
        const char* File;
        const char* Include;
        const char* Fault;  // none: that's how it should be
    } cases[] = {
        {"tournaments/A.cpp", "services/Constants.h", ""},
        {"tournaments/B.cpp", "awards/AwardsManager.h", ""},
        {"awards/C.cpp", "tournaments/A.h", "must not use tournaments/A.h"},
        {"tournaments/D.cpp", "dailychallenge/Calendar.h", "must not use dailychallenge/Calendar.h"},
        {"somethingnew/E.cpp", "tournaments/A.h", "must not use tournaments/A.h"},
        {"events/map/F.cpp", "events/core/life/LiveEvent.h", ""},
        {"events/map/G.cpp",
            "events/postcard/PostcardEvent.h",
            "must not use events/postcard/PostcardEvent.h"},
        {"events/map/H.cpp", "events/map/view/MapView.h", ""},
        {"services/I.cpp", "shell/startup/Start.h", "must not use shell/startup/Start.h"},
        {"shell/J.cpp", "tournaments/A.h", ""},
        {"engine/run/K.cpp", "engine/draw/Draw.h", "must not use engine/draw/Draw.h"},
        {"engine/draw/L.cpp", "engine/run/App.h", ""},
        {"core/M.cpp", "Neighbour.h", "write the path from src/"},
    };
    for (const auto& [file, include, fault] : cases) {
        const TempFolder folder;
        const engine::Path sources = folder.Path();
        const std::string text = "\n#include \"" + std::string(include) + "\"\n";
        ASSERT_TRUE(engine::FileStore().Write(sources / file, text));
        std::vector<std::string> expected;
        if (*fault) expected.push_back("src/" + std::string(file) + ":2: " + fault);
        EXPECT_EQ(HouseFaults(sources), expected);
    }
}

TEST(House, NamesEachConstantOfAFileThatBeginsSmall) {
    const TempFolder folder;
    const engine::Path sources = folder.Path();
    ASSERT_TRUE(engine::FileStore().Write(sources / "core/A.cpp",
        "constexpr float edge = 3;\n"
        "inline constexpr std::array<int, 2> sides{1, 2};\n"
        "const char* const words[] = {\n"
        "constexpr float Edge = 3;\n"
        "    constexpr float inFunction = 3;\n"
        "const Level& level(int number) {\n"
        "constexpr struct {\n"));
    EXPECT_EQ(HouseFaults(sources),
        (std::vector<std::string>{"src/core/A.cpp:1: edge: a constant of a file begins with a capital",
            "src/core/A.cpp:2: sides: a constant of a file begins with a capital",
            "src/core/A.cpp:3: words: a constant of a file begins with a capital"}));
}

}  // namespace
}  // namespace tools
