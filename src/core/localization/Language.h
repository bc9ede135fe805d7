#pragma once

#include "engine/data/Fields.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// A language with script and country, in lower case: "pt-BR" is pt and br, "zh-Hans-CN" is zh, hans and cn.
struct LocalizationLanguage {
    static LocalizationLanguage Parse(std::string_view tag);
    bool operator==(const LocalizationLanguage&) const = default;
    /// The name of the language in the texts of packages, such as "zhhant" or "ptbr".
    std::string TextCode() const { return Code + (Script.empty() ? Country : Script); }

    std::string Code;
    std::string Script;
    std::string Country;
};

/// A language for which the game has texts.
struct Language {
    void Fields(engine::Visitor& visit);

    std::string Code;                 // the name that text files use
    std::vector<std::string> Serves;  // the device's languages that it suits, such as pt-BR
    bool IsDefault = false;           // used if the game has no texts in the device's languages
    bool IsArabic = false;            // written from right to left, with joined letters
    bool UseHindu = false;            // uses the digits ٠١٢٣٤٥٦٧٨٩
    bool UseHijriCalendar = false;
    std::string NumberGroupSeparator = ",";
    std::string NumberDecimalSeparator = ".";
};

struct Languages {
    void Fields(engine::Visitor& visit) { visit("languages", List); }

    const Language* Find(std::string_view code) const;
    const Language& Default() const;
    /// The game's best language for the device. The device's first language for which the game has texts
    /// decides; without any, it is the default. The same script counts more than the same country, and texts
    /// without a country count more than texts for another country. A language for which `hasFont` says no is
    /// passed over.
    const Language& Choose(const std::vector<std::string>& deviceLanguages,
        const std::function<bool(const Language&)>& hasFont) const;
    /// The same for a code that a player or a feature has chosen. If it stands for several languages, as "zh"
    /// does for both Chinese scripts, the first one in the list is taken, not the last.
    const Language& ChooseByCode(
        std::string_view code, const std::function<bool(const Language&)>& hasFont) const;

    std::vector<Language> List;
};

}  // namespace core
