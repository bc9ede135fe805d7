#include "core/localization/ArabicFixer.h"

#include <gtest/gtest.h>

namespace core {
namespace {

// Expected texts stand as the label gets them; it reverses each line when it draws.
TEST(Arabic, IsJoinedAndTurnedForALabelThatReversesItsLines) {
    const struct {
        const char* Name;
        const char* Text;
        const char* Fixed;
        Digits Wanted = Digits::Hindu;
        Tags Markup = Tags::Markup;
        Vowels Signs = Vowels::Dropped;
    } cases[] = {
        {"letters take the form of their place", "بيت", "\uFE91\uFEF4\uFE96"},
        {"lam and alef become one", "سلام", "\uFEB3\uFEFC\uFEE1"},
        {"vowel signs go", "بَيْت", "\uFE91\uFEF4\uFE96"},
        {"unless they are wanted",
            "سَلَامٌ",
            "\uFEB3\u064E\uFEFC\u064E\uFEE1\u064C",
            Digits::Hindu,
            Tags::Markup,
            Vowels::Shown},
        {"numbers read from left to right", "ب 120", "\uFE8F ٠٢١"},
        {"western digits, if the language wants them", "ب 120", "\uFE8F 021", Digits::Western},
        {"Latin words stay together and in order", "ب Fletch work ب", "\uFE8F krow\u00A0hctelF \uFE8F"},
        {"brackets open towards the text", "(ب)", ")\uFE8F("},
        {"lines stay in their order", "ب\n\nت", "\uFE8F\n\n\uFE95"},
        {"tags stay around their letters", "ب <b>ت</b> 1", "\uFE8F <b>\uFE95</b> ١"},
        {"also inside a turned number", "<color=#FF0000>1</color>2", "٢<color=#FF0000>١</color>"},
        {"a closing tag that closes nothing", "ب</b>", "\uFE8F"},
        {"no tags in names", "<b>", ">b<", Digits::Hindu, Tags::Text},
        {"a name that was cut within a letter", "بيت\xD8", "\uFE91\uFEF4\uFE96\uFFFD"},
        {"an emoji", "ب😀", "\uFE8F😀"},
        {"nothing", "", ""},
    };
    for (const auto& [name, text, fixed, digits, tags, signs] : cases) {
        EXPECT_EQ(FixArabic(text, digits, tags, WritingDirection::RightToLeft, signs), fixed) << name;
    }
}

}  // namespace
}  // namespace core
