#include "tools/content/CodeLiterals.h"

#include <algorithm>
#include <cctype>
#include <utility>

namespace tools {

/// Goes through a file's code once, and always knows the brackets around it.
class CodeLiterals::Reader {
public:
    Reader(CodeLiterals& all, const std::string& file, std::string_view code)
        : _all(all), _file(file), _code(code) {}

    void Read() {
        _around.emplace_back();
        while (_at < _code.size()) Step();
    }

private:
    static constexpr std::string_view SaysLittle[] = {"const",
        "constexpr",
        "explicit",
        "final",
        "inline",
        "mutable",
        "noexcept",
        "override",
        "push_back",
        "static",
        "using",
        "virtual"};
    static constexpr std::string_view Controls[] = {"catch", "for", "if", "switch", "while"};

    struct Bracket {
        char Kind = 0;
        std::string Taker;   // the function called, the type made; none: what stands before the outer bracket
        std::string Struct;  // whose fields stand here
        std::string Function;  // whose body this is
        std::string Assigned;  // takes what comes now
        std::string Type;      // of what is declared now: `TextKey _title, _text;`
        int Place = 0;
    };

    void Step() {
        const char c = _code[_at];
        const auto begins = [&](std::string_view text) { return _code.substr(_at).starts_with(text); };
        if (c == '\n') ++_line;
        if (std::isspace(static_cast<unsigned char>(c))) {
            ++_at;
        } else if (begins("//") || (c == '#' && (_at == 0 || _code[_at - 1] == '\n'))) {
            _at = std::min(_code.find('\n', _at), _code.size());
        } else if (begins("R\"(")) {
            SkipBehind(")\"", _at);
        } else if (c == '"') {
            ReadText();
        } else if (c == '\'') {
            SkipBehind("'", _at + (begins("'\\") ? 3 : 2));
        } else if (std::isalnum(static_cast<unsigned char>(c)) || c == '_') {
            ReadWord();
        } else {
            ReadSign(c);
            ++_at;
        }
    }

    void SkipBehind(std::string_view end, std::size_t from) {
        const std::size_t found = _code.find(end, from),
                          to = found == _code.npos ? _code.size() : found + end.size();
        _line += static_cast<int>(std::count(_code.begin() + _at, _code.begin() + to, '\n'));
        _at = to;
    }

    void ReadText() {
        std::size_t end = _at + 1;
        while (end < _code.size() && _code[end] != '"') end += _code[end] == '\\' ? 2 : 1;
        const std::string text(_code.substr(_at + 1, end - _at - 1));
        const std::size_t next = _code.find_first_not_of(" \n", end + 1);
        const bool isPiece =
            _last == "+" || (next != _code.npos && _code[next] == '+' && !text.ends_with('_'));
        Use use{{_file, _line, isPiece ? "" : Name(), text}, {}, -1};
        if (_last == "==") {
            use.Taker = _word;
        } else if (!isPiece) {
            FindTaker(use);
        }
        _all._uses.push_back(std::move(use));
        _last = "\"";
        _at = end + 1;
    }

    /// The function called or the name before a `=` right before the text.
    std::string Name() const {
        const Bracket& in = _around.back();
        return !in.Assigned.empty() ? in.Assigned : _last == "(" ? in.Taker : "";
    }

    void FindTaker(Use& use) const {
        for (auto in = _around.rbegin(); in != _around.rend(); ++in) {
            use.Taker = in->Assigned;
            if (!use.Taker.empty() || !in->Function.empty()) return;
            if (in->Kind == '{' && use.Place < 0) use.Place = in->Place;
            if (in->Taker.empty()) continue;
            use.Taker = in->Kind == '(' ? in->Taker + "(" + std::to_string(in->Place) : in->Taker;
            return;
        }
    }

    void ReadWord() {
        const std::size_t begin = _at;
        const auto belongs = [&](char c) {
            return std::isalnum(static_cast<unsigned char>(c)) || c == '_' ||
                   (c == '\'' && std::isdigit(static_cast<unsigned char>(_code[begin])));  // 10'000
        };
        while (_at < _code.size() && belongs(_code[_at])) ++_at;
        const std::string word(_code.substr(begin, _at - begin));
        if (std::ranges::find(SaysLittle, word) != std::end(SaysLittle)) return;
        Bracket& in = _around.back();
        _called.clear();
        if (word == "struct") {
            _struct = "?";
        } else if (_struct == "?") {
            _struct = word;
        } else if (word == "return") {
            in.Assigned = Function();
        } else if (!_type.empty()) {
            Declare(_type, word);
            in.Type = _type;
        } else if (_last == "," && in.Kind != '(' && !in.Type.empty()) {
            Declare(in.Type, word);
        }
        _last = _word = word;
        _type = word;
    }

    std::string Function() const {
        const auto body = std::find_if(
            _around.rbegin(), _around.rend(), [](const Bracket& each) { return !each.Function.empty(); });
        return body == _around.rend() ? "" : body->Function;
    }

    void Declare(const std::string& type, const std::string& name) {
        const Bracket& in = _around.back();
        _newest = name;
        _all._declared[name].insert(type);
        if (in.Kind == '(' && !in.Taker.empty())
            _all._declared[in.Taker + "(" + std::to_string(in.Place)].insert(type);
        if (!in.Struct.empty()) _all._structs[in.Struct].back().push_back(type);
    }

    void ReadSign(char sign) {
        Bracket& in = _around.back();
        const bool isAfterWord = _last == _word;
        const std::string before = std::exchange(_last, std::string(1, sign));
        switch (sign) {
        case '>':
            if (_type.empty()) _type = "a template";
            return;
        case '&':
        case '*':
            return;  // `TextKey& key`
        case '=':
            if (before == "=") in.Assigned = _assigned;
            if (before == "=" || before == "!") {
                _last = "==";
            } else if (isAfterWord) {
                _assigned = std::exchange(in.Assigned, _word);
            }
            break;
        case '(':
        case '[':
        case '{':
            Open(sign, before, isAfterWord);
            break;
        case ')':
        case ']':
        case '}':
            _called = sign == ')' ? in.Taker : "";
            if (sign == ']' && !in.Taker.empty()) _last = _word = in.Taker;  // `Messages[] = {…}`
            if (_around.size() > 1) _around.pop_back();
            if (sign == '}') _around.back().Type.clear();
            break;
        case ';':
            in.Type.clear();
            _struct.clear();
            [[fallthrough]];
        case ',':
            _called.clear();
            in.Assigned.clear();
            ++in.Place;
            break;
        default:
            break;
        }
        _type.clear();
        _newest.clear();
    }

    void Open(char sign, const std::string& before, bool isAfterWord) {
        Bracket opened{.Kind = sign};
        if (sign == '{' && !_struct.empty()) {
            opened.Struct = std::exchange(_struct, {});
            opened.Function = "a type";
            _all._structs[opened.Struct].emplace_back();
        } else if (sign == '{' && (before == ")" || before == "]" || !_called.empty())) {
            opened.Function =
                std::ranges::find(Controls, _called) != std::end(Controls) ? Function() : _called;
            if (opened.Function.empty()) opened.Function = "a function";
        } else if (isAfterWord && _word != "return") {
            opened.Taker = _word;
            if (const Bracket& in = _around.back(); sign == '(' && !in.Struct.empty() && _newest == _word)
                _all._structs[in.Struct].back().pop_back();  // no field
        } else if (before == ">") {
            opened.Taker = "a template";
        } else if (before == ".") {  // `choices.push_back({"common_ok", …})`
            opened.Taker = _word;
            opened.Kind = '{';
        } else if (sign == '(' && before == "]") {
            opened.Taker = _around.back().Assigned;  // `const auto show = [&](const engine::TextKey& key) …`
        }
        _around.push_back(std::move(opened));
    }

    CodeLiterals& _all;
    const std::string& _file;
    std::string_view _code;
    std::size_t _at = 0;
    int _line = 1;
    std::vector<Bracket> _around;
    std::string _last, _word;  // the last sign or word, and the last word
    std::string _assigned;     // what the last `=` has taken over, if it was the first half of a `==`
    std::string _newest;       // name declared
    std::string _type;         // what a name behind it would have
    std::string _struct;       // begun, but not opened yet
    std::string _called;       // whose arguments have ended
};

void CodeLiterals::Read(const std::string& file, std::string_view code) {
    Reader(*this, file, code).Read();
}

CodeLiterals::Types CodeLiterals::TypesOf(const Use& use) const {
    Types types{use.Taker};  // a type itself, as in `TextKey("…")`
    if (const auto declared = _declared.find(use.Taker); declared != _declared.end())
        types = declared->second;
    if (use.Place < 0) return types;
    Types inside;
    for (const std::string& type : types) {
        const auto structs = _structs.find(type);
        if (structs == _structs.end()) continue;
        for (const auto& fields : structs->second) {
            if (static_cast<std::size_t>(use.Place) < fields.size())
                inside.insert(fields[static_cast<std::size_t>(use.Place)]);
        }
    }
    return inside.empty() ? types : inside;  // else a list of them
}

std::vector<Literal> CodeLiterals::Take() {
    std::vector<Literal> literals;
    for (Use& use : _uses) {
        if (!use.Taker.empty()) use.Found.Types = TypesOf(use);
        literals.push_back(std::move(use.Found));
    }
    return literals;
}

}  // namespace tools
