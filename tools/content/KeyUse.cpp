#include "tools/content/KeyUse.h"

#include "engine/data/Files.h"
#include "engine/data/Paths.h"

#include <algorithm>
#include <regex>

namespace tools {

namespace {

void Collect(const engine::Path& folder, const char* pattern, std::vector<Literal>& literals) {
    // The name before: `textKey="…"` in content, `GetValueByKey("…")` in code.
    static const std::regex quoted(R"re((?:(\w+)\s*[=(]\s*)?"([^"\\]*)")re");
    for (std::filesystem::recursive_directory_iterator at(folder), end; at != end; ++at) {
        const std::string file = at->path().string();
        if (!std::regex_search(file, std::regex(pattern))) continue;
        const auto text = engine::Files().Read(at->path());
        if (!text) continue;
        int line = 1;
        auto from = text->cbegin();
        for (std::sregex_iterator match(text->cbegin(), text->cend(), quoted), none; match != none; ++match) {
            const auto place = text->cbegin() + match->position(2);
            line += static_cast<int>(std::count(from, place, '\n'));
            from = place;
            literals.push_back({file, line, (*match)[1], (*match)[2]});
        }
    }
}

constexpr const char* inContent = R"(^(?!.*/texts/).*\.(xml|json)$)";

}  // namespace

std::vector<Literal> AllLiterals() {
    const engine::Path assets = engine::Paths().Shipped;
    std::vector<Literal> literals;
    Collect(assets.parent_path() / "src", R"(\.(h|cpp)$)", literals);
    Collect(assets, inContent, literals);
    return literals;
}

std::vector<Literal> LiteralsIn(const engine::Path& folder) {
    std::vector<Literal> literals;
    Collect(folder, inContent, literals);
    return literals;
}

bool IsTextKey(const Literal& literal) {
    const std::string_view name = literal.Name;
    const auto endsName = [name](std::string_view ending) { return name.ends_with(ending); };
    if (literal.Text.empty()) return false;
    if (literal.File.ends_with(".xml")) {
        // All that a template calls a key, but for what a theme has.
        constexpr std::string_view ofThemes[] = {"olorKey", "tintKey", "spriteKey", "stateKey"};
        const bool isKey = endsName("Key") || name.starts_with("localizationKey");
        return isKey && std::ranges::none_of(ofThemes, endsName);
    }
    constexpr std::string_view ofTexts[] = {"textKey", "TextKey", "titleKey", "TitleKey"};
    return name == "GetValueByKey" || std::ranges::any_of(ofTexts, endsName);
}

bool Names(std::string_view literal, std::string_view key) {
    if (literal == key) return true;
    if (literal.ends_with('_') && literal.size() > 1) return key.starts_with(literal);
    const std::size_t open = literal.find('{');
    const std::size_t close = literal.find('}', open);
    if (open == literal.npos || close == literal.npos || literal.size() == close + 1 - open) return false;
    const std::string_view before = literal.substr(0, open), after = literal.substr(close + 1);
    return key.size() > before.size() + after.size() && key.starts_with(before) && key.ends_with(after);
}

}  // namespace tools
