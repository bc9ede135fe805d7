#include "core/localization/Language.h"

#include <algorithm>
#include <cctype>
#include <ranges>
#include <stdexcept>

namespace core {

namespace {

/// How well a language of the game's texts suits a language of the device: from 0 for not at all to 5 for
/// exactly.
int Match(const LocalizationLanguage& text, const LocalizationLanguage& device) {
    if (device == LocalizationLanguage{text.TextCode(), {}, {}}) return 5;  // the name in texts: "ptbr"
    if (device.Code.empty() || text.Code != device.Code) return 0;
    if (text == device) return 5;
    if (!text.Script.empty() && text.Script == device.Script) return 4;
    if (!text.Country.empty() && text.Country == device.Country) return 3;
    return text.Script.empty() && text.Country.empty() ? 2 : 1;
}

/// The language that suits the device's language best. If several suit equally well, the last one is taken.
/// None: no language suits.
template <class LanguageList>
const Language* Nearest(const LanguageList& languages, std::string_view tag) {
    const auto device = LocalizationLanguage::Parse(tag);
    const Language* best = nullptr;
    int bestMatch = 0;
    for (const Language& language : languages) {
        for (const std::string& serves : language.Serves) {
            const int match = Match(LocalizationLanguage::Parse(serves), device);
            if (match == 0 || match < bestMatch) continue;
            best = &language;
            bestMatch = match;
        }
    }
    return best;
}

}  // namespace

LocalizationLanguage LocalizationLanguage::Parse(std::string_view tag) {
    constexpr std::size_t scriptLength = 4;
    std::vector<std::string> parts(1);
    for (const char c : tag) {
        if (c == '-' || c == '_' || c == ' ') {
            parts.emplace_back();
        } else {
            parts.back() += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
        }
    }
    LocalizationLanguage language{parts.front(), {}, {}};
    for (std::size_t i = 1; i < parts.size(); ++i) {
        std::string& field = parts[i].size() == scriptLength ? language.Script : language.Country;
        if (field.empty()) field = parts[i];
    }
    return language;
}

void Language::Fields(engine::Visitor& visit) {
    VISIT(Code,
        Serves,
        IsDefault,
        IsArabic,
        UseHindu,
        UseHijriCalendar,
        NumberGroupSeparator,
        NumberDecimalSeparator);
    // A file may name an empty separator. With it, 1.5 would be shown as 15.
    if (NumberGroupSeparator.empty()) NumberGroupSeparator = ",";
    if (NumberDecimalSeparator.empty()) NumberDecimalSeparator = ".";
}

const Language* Languages::Find(std::string_view code) const {
    const auto at = std::ranges::find_if(List, [&](const Language& l) { return l.Code == code; });
    return at == List.end() ? nullptr : &*at;
}

const Language& Languages::Default() const {
    if (List.empty()) throw std::logic_error("the game speaks no language");
    const auto at = std::ranges::find_if(List, [](const Language& l) { return l.IsDefault; });
    return at == List.end() ? List.front() : *at;
}

const Language& Languages::Choose(const std::vector<std::string>& deviceLanguages,
    const std::function<bool(const Language&)>& hasFont) const {
    for (const std::string& tag : deviceLanguages) {
        const Language* best = Nearest(List, tag);
        if (best && hasFont(*best)) return *best;
    }
    return Default();
}

const Language& Languages::ChooseByCode(
    std::string_view code, const std::function<bool(const Language&)>& hasFont) const {
    const Language* best = Nearest(std::views::reverse(List), code);
    return best && hasFont(*best) ? *best : Default();
}

}  // namespace core
