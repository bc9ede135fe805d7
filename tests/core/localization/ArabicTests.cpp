#include "core/localization/ArabicFixer.h"

#include <gtest/gtest.h>

namespace core {
namespace {

TEST(Arabic, HasItsOwnDigitsAndNoVowelSigns) {
    const struct {
        const char* Name;
        const char* Text;
        const char* Fixed;
        Digits Wanted = Digits::Hindu;
        Tags Markup = Tags::Markup;
        Vowels Signs = Vowels::Dropped;
    } cases[] = {
        {"vowel signs go", "بَيْت 120", "بيت ١٢٠"},
        {"also two in one character", "محم\uFC60د", "محمد"},
        {"unless they are wanted", "سَلَامٌ", "سَلَامٌ", Digits::Hindu, Tags::Markup, Vowels::Shown},
        {"western digits, if the language wants them", "ب 120", "ب 120", Digits::Western},
        {"tags stay as they are", "<color=#FF0000>1</color>2", "<color=#FF0000>١</color>٢"},
        {"what is no tag is text", "1 <3 <u1>", "١ <٣ <u١>"},
        {"placeholders are filled later", "{0} 1 {10} {2", "{0} ١ {10} {٢"},
        {"no tags in names", "<size=1>", "<size=١>", Digits::Hindu, Tags::Text},
        {"nothing", "", ""},
    };
    for (const auto& [name, text, fixed, digits, tags, signs] : cases) {
        EXPECT_EQ(FixArabic(text, digits, tags, signs), fixed) << name;
    }
}

}  // namespace
}  // namespace core
