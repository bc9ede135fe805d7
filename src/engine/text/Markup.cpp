#include "engine/text/Markup.h"

#include "engine/base/Utf8.h"

#include <algorithm>
#include <charconv>

namespace engine {

namespace {

constexpr float LargestSize = 500;
constexpr std::size_t MostOpenTags = 64;
constexpr std::size_t MostLooks = 500;

bool SetColor(CharacterLook& look, std::string_view value) {
    look.Color = Color::FromHex(value);
    look.Alpha.reset();
    return look.Color.has_value();
}
bool SetAlpha(CharacterLook& look, std::string_view value) {
    if (value.size() != 3 || value[0] != '#') return false;
    int alpha = 0;
    const auto [end, error] = std::from_chars(value.data() + 1, value.data() + 3, alpha, 16);
    look.Alpha = static_cast<float>(alpha) / 255;
    return error == std::errc() && end == value.data() + 3 && alpha >= 0;
}
bool SetSize(CharacterLook& look, std::string_view value) {
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), look.Size);
    return error == std::errc() && end == value.data() + value.size() && look.Size > 0 &&
           look.Size <= LargestSize;
}
bool SetBold(CharacterLook& look, std::string_view) {
    return look.IsBold = true;
}
bool SetItalic(CharacterLook& look, std::string_view) {
    return look.IsItalic = true;
}

struct Tag {
    std::string_view Name;
    bool HasValue;
    bool (*Apply)(CharacterLook& look, std::string_view value);  // returns false if the value can't be read
};
constexpr Tag Tags[] = {
    {"color", true, SetColor},
    {"alpha", true, SetAlpha},
    {"size", true, SetSize},
    {"b", false, SetBold},
    {"i", false, SetItalic},
};

class MarkupReader {
public:
    MarkedText Read(std::string_view text) {
        _marked.Looks.emplace_back();
        std::string_view rest = text;
        while (!rest.empty()) {
            const std::size_t next = std::min(rest.find('<', 1), rest.size());
            const std::size_t end = rest[0] == '<' ? rest.find('>') : std::string_view::npos;
            if (end != std::string_view::npos && TakeTag(rest.substr(1, end - 1))) {
                rest.remove_prefix(end + 1);
            } else {
                Add(rest.substr(0, next));
                rest.remove_prefix(next);
            }
        }
        return std::move(_marked);
    }

private:
    struct Open {
        const Tag* Kind;
        std::string_view Value;
    };

    bool TakeTag(std::string_view inner) {
        const bool isClosing = inner.starts_with('/');
        if (isClosing) inner.remove_prefix(1);
        const std::size_t equals = std::min(inner.find('='), inner.size());
        const bool hasValue = equals < inner.size();
        const auto tag = std::ranges::find_if(
            Tags, [&](const Tag& candidate) { return candidate.Name == inner.substr(0, equals); });
        if (tag == std::end(Tags) || hasValue != (tag->HasValue && !isClosing)) return false;
        if (isClosing) {
            const auto open =
                std::find_if(_open.rbegin(), _open.rend(), [&](const Open& one) { return one.Kind == tag; });
            if (open == _open.rend()) return false;
            _open.erase(std::next(open).base());
        } else {
            const std::string_view value = hasValue ? inner.substr(equals + 1) : std::string_view{};
            CharacterLook probe;
            if (_open.size() == MostOpenTags || _marked.Looks.size() >= MostLooks) return false;
            if (!tag->Apply(probe, value)) return false;
            _open.push_back({tag, value});
        }
        FindLook();
        return true;
    }

    /// Combines all open tags into the look of the text that follows.
    void FindLook() {
        CharacterLook look;
        for (const Open& open : _open) open.Kind->Apply(look, open.Value);
        const auto known = std::ranges::find(_marked.Looks, look);
        _look = static_cast<std::uint32_t>(known - _marked.Looks.begin());
        if (known == _marked.Looks.end()) _marked.Looks.push_back(look);
    }

    void Add(std::string_view text) {
        _marked.Characters += FromUtf8(text);
        _marked.LookOf.resize(_marked.Characters.size(), _look);
    }

    MarkedText _marked;
    std::vector<Open> _open;
    std::uint32_t _look = 0;
};

}  // namespace

MarkedText ReadMarkup(std::string_view text) {
    return MarkupReader().Read(text);
}

MarkedText PlainText(std::string_view text) {
    MarkedText marked{FromUtf8(text), {}, {CharacterLook{}}};
    marked.LookOf.resize(marked.Characters.size());
    return marked;
}

}  // namespace engine
