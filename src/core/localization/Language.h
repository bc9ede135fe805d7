#pragma once

#include "engine/data/Fields.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// A language as devices name it, in lower case: "pt-BR" is pt, br; "zh-Hans-CN" is zh, hans, cn.
struct LocalizationLanguage {
    static LocalizationLanguage Parse(std::string_view tag);
    bool operator==(const LocalizationLanguage&) const = default;

    std::string Code;
    std::string Script;
    std::string Country;
};

/// A language that the game speaks.
struct Language {
    void Fields(engine::Visitor& visit);

    std::string Code;                 // as the text files name it
    std::vector<std::string> Serves;  // device languages, such as pt-BR
    bool IsDefault = false;           // for devices that speak none of ours
    bool IsArabic = false;            // written from right to left, in letters that join
    bool UseHindu = false;            // with the digits ٠١٢٣٤٥٦٧٨٩
    bool UseHijriCalendar = false;
    std::string NumberGroupSeparator;
    std::string NumberDecimalSeparator;
};

struct Languages {
    void Fields(engine::Visitor& visit) { visit("languages", List); }

    const Language* Find(std::string_view code) const;
    const Language& Default() const;
    /// The best one for the first device language that has any, else the default. A descriptor with the same
    /// script counts more than one with the same country, and a bare language more than another country's.
    const Language& Choose(const std::vector<std::string>& deviceLanguages) const;

    std::vector<Language> List;
};

}  // namespace core
