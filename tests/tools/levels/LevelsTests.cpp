#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "tests/TempFolder.h"
#include "tools/Verbs.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace tools {

int Levels(Arguments arguments);

namespace {

/// As a person uses the tool: from the top of the repository, on a folder with levels and their plan.
class LevelsVerb : public testing::Test {
protected:
    LevelsVerb() { std::filesystem::current_path(engine::Paths().Shipped.parent_path()); }
    ~LevelsVerb() override { std::filesystem::current_path(_before); }

    int Run(const char* verb, const std::vector<std::string>& more = {}) {
        std::vector<std::string> words{verb, _folder.Path()};
        words.insert(words.end(), more.begin(), more.end());
        return Levels(words);
    }
    engine::Path File(const char* name) const { return engine::Path(_folder.Path()) / name; }
    std::string Read(const char* name) const { return engine::Files().Read(File(name)).ValueOr(""); }
    void Write(const char* name, const char* text) { ASSERT_TRUE(engine::Files().Write(File(name), text)); }

private:
    engine::Singletons _singletons;  // for the files
    TempFolder _folder;
    engine::Path _before = std::filesystem::current_path();
};

TEST_F(LevelsVerb, ReplacesNoLevelThatIsntNamed) {
    const char* const drawn = "Basic\n"
                              "◀───╴\n"
                              "◀───╴\n"
                              "◀───╴\n";
    Write("plan.txt", "1 26 7x7 plain free 1\n2 26 7x7 plain free 1\n");
    Write("001.txt", drawn);
    EXPECT_EQ(Run("make"), 0);
    EXPECT_EQ(Read("001.txt"), drawn);
    EXPECT_NE(Read("002.txt"), "");
    EXPECT_EQ(Run("check", {"2"}), 0);
    EXPECT_ANY_THROW(Run("check", {"2", "3"})) << "there is no third one";
    EXPECT_EQ(Run("check"), 1) << "the first one isn't what the plan says";
    EXPECT_EQ(Run("make", {"1"}), 0);
    EXPECT_NE(Read("001.txt"), drawn);
    EXPECT_EQ(Run("check"), 0);
}

}  // namespace
}  // namespace tools
