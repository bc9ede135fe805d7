#include "engine/debug/TextFaults.h"

#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Walk.h"
#include "engine/text/Label.h"

#include <algorithm>

namespace engine {

namespace {

/// Whether a character is part of a word that must not be broken. Chinese, Japanese and Korean lines may end
/// anywhere.
bool IsOfAWord(char32_t c) {
    constexpr char32_t firstOfTheEast = 0x2E80;
    const bool isSign =
        c < 0x80 && !((c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'));
    const bool isSpaceOrDash = c == 0xA0 || c == 0xAD || (c >= 0x2000 && c <= 0x206F);
    return !isSign && !isSpaceOrDash && c < firstOfTheEast;
}

}  // namespace

std::vector<std::string> FindTextFaults() {
    std::vector<std::string> faults;
    for (const WalkedVisual& visual : WalkInterface()) {
        auto* label = dynamic_cast<Label*>(visual.Graphic);
        if (!label || label->Text.empty() || visual.Alpha <= 0) continue;
        const std::u32string text =
            (label->Markup ? ReadMarkup(label->Text) : PlainText(label->Text)).Characters;
        const auto add = [&](std::string_view what) {
            faults.push_back(Format("{0} {1}: \"{2}\"", label->GetNode().Path(), what, ToUtf8(text)));
        };
        std::size_t end = 0;
        for (const PlacedLine& line : label->Lines()) {
            if (end > 0 && line.First == end && end < text.size() && IsOfAWord(text[end - 1]) &&
                IsOfAWord(text[end])) {
                add("breaks a word");
                break;
            }
            end = line.First + line.Count;
        }
        if (std::ranges::any_of(label->Lines(), &PlacedLine::IsShortened)) add("lacks its end");
    }
    return faults;
}

}  // namespace engine
