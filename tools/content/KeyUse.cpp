#include "tools/content/KeyUse.h"

#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/data/ValueText.h"

#include <algorithm>
#include <cctype>
#include <regex>

namespace tools {

namespace {

/// The name before a quoted text: `textKey` in `textKey="…"`, `GetValueByKey` in `GetValueByKey("…")`.
std::string NameBefore(std::string_view before) {
    if (!before.ends_with('=') && !before.ends_with('(')) return {};
    before = engine::Trim(before.substr(0, before.size() - 1));
    const auto isOfWord = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
    const auto begin = std::find_if_not(before.rbegin(), before.rend(), isOfWord).base();
    return {begin, before.end()};
}

void AddLiterals(const std::string& file, std::string_view text, std::vector<Literal>& literals) {
    int line = 1;
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '\n') ++line;
        if (text[at] != '"' || text.substr(at - std::min<std::size_t>(at, 1)).starts_with("'\"'")) continue;
        std::size_t end = at + 1;
        while (end < text.size() && text[end] != '"') end += text[end] == '\\' ? 2 : 1;
        end = std::min(end, text.size());
        const std::string_view quoted = text.substr(at + 1, end - at - 1), after = text.substr(end);
        const auto kind = quoted.empty()                  ? Literal::Kind::Any
                          : after.starts_with("\"_text")  ? Literal::Kind::Text
                          : after.starts_with("\"_color") ? Literal::Kind::Color
                                                          : Literal::Kind::Any;
        const std::string name = NameBefore(engine::Trim(text.substr(0, at)));
        literals.push_back({file, line, name, std::string(quoted), kind});
        line += static_cast<int>(std::ranges::count(quoted, '\n'));
        at = end;
    }
}

void Collect(const engine::Path& folder, const char* pattern, std::vector<Literal>& literals) {
    const std::regex wanted(pattern);
    std::error_code none;  // a game may have no code or packages beside it
    for (std::filesystem::recursive_directory_iterator at(folder, none), end; at != end; ++at) {
        // The project's own path may contain a folder "texts", too.
        if (!std::regex_search(at->path().lexically_relative(folder).string(), wanted)) continue;
        if (const auto text = engine::Files().Read(at->path())) AddLiterals(at->path(), *text, literals);
    }
}

constexpr const char* InContent = R"(^(?!(.*/)?texts/).*\.(xml|json)$)";

}  // namespace

const std::vector<Literal>& AllLiterals() {
    struct Known {
        std::vector<Literal> All;
    };
    std::vector<Literal>& literals = engine::Singleton<Known>().All;
    if (!literals.empty()) return literals;
    const engine::Path assets = engine::Paths().Shipped;
    Collect(assets.parent_path() / "src", R"(\.(h|cpp)$)", literals);
    Collect(assets, InContent, literals);
    return literals;
}

std::vector<Literal> LiteralsIn(const engine::Path& folder) {
    std::vector<Literal> literals;
    Collect(folder, InContent, literals);
    return literals;
}

bool Names(std::string_view literal, std::string_view key) {
    if (literal == key) return true;
    if (literal.size() > 1 && (literal.ends_with('_') || literal.ends_with('/')))
        return key.starts_with(literal);
    if (literal.size() > 1 && literal.starts_with('/')) return key.ends_with(literal);
    const std::size_t open = literal.find('{');
    const std::size_t close = literal.find('}', open);
    if (open == 0 || open == literal.npos || close == literal.npos) return false;
    const std::string_view before = literal.substr(0, open), after = literal.substr(close + 1);
    return key.size() > before.size() + after.size() && key.starts_with(before) && key.ends_with(after);
}

}  // namespace tools
