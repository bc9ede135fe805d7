#include "tools/content/KeyUse.h"

#include "engine/base/Services.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "tools/content/CodeLiterals.h"

#include <algorithm>
#include <regex>

namespace tools {

namespace {

/// Calls with the name and the text of each file whose name the pattern has.
template <class F>
void ForFiles(const engine::Path& folder, const char* pattern, F read) {
    const std::regex wanted(pattern);
    for (std::filesystem::recursive_directory_iterator at(folder), end; at != end; ++at) {
        const std::string file = at->path().string();
        if (!std::regex_search(file, wanted)) continue;
        if (const auto text = engine::Files().Read(at->path())) read(file, *text);
    }
}

void AddContent(const engine::Path& folder, std::vector<Literal>& literals) {
    static const std::regex quoted(R"re((?:(\w+)\s*=\s*)?"([^"\\]*)")re");
    ForFiles(
        folder, R"(^(?!.*/texts/).*\.(xml|json)$)", [&](const std::string& file, const std::string& text) {
            int line = 1;
            auto from = text.cbegin();
            for (std::sregex_iterator match(text.cbegin(), text.cend(), quoted), none; match != none;
                 ++match) {
                const auto place = text.cbegin() + match->position(2);
                line += static_cast<int>(std::count(from, place, '\n'));
                from = place;
                literals.push_back({file, line, (*match)[1], (*match)[2]});
            }
        });
}

}  // namespace

const std::vector<Literal>& AllLiterals() {
    struct Known {
        std::vector<Literal> All;
    };
    std::vector<Literal>& literals = engine::Service<Known>().All;
    if (!literals.empty()) return literals;
    const engine::Path assets = engine::Paths().Shipped;
    CodeLiterals code;
    ForFiles(assets.parent_path() / "src",
        R"(\.(h|cpp)$)",
        [&](const std::string& file, const std::string& text) { code.Read(file, text); });
    literals = code.Take();
    AddContent(assets, literals);
    return literals;
}

std::vector<Literal> LiteralsIn(const engine::Path& folder) {
    std::vector<Literal> literals;
    AddContent(folder, literals);
    return literals;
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
