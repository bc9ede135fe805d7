#pragma once

#include "tools/content/KeyUse.h"

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace tools {

/// Finds the quoted texts in code, and the types of what takes them: `_title->SetKey("common_ok")` makes a
/// TextKey of one, since some header declares `SetKey(engine::TextKey key)`. It knows names, not scopes:
/// where functions or fields of one name take different things, all their types count.
class CodeLiterals {
public:
    void Read(const std::string& file, std::string_view code);
    /// Once all files are read.
    std::vector<Literal> Take();

private:
    class Reader;
    struct Use {
        Literal Found;
        std::string Taker;  // "TitleKey", or "ShowFor(1" for its second argument
        int Place;          // in the braces around it; -1: none
    };
    using Types = std::set<std::string, std::less<>>;

    Types TypesOf(const Use& use) const;

    std::vector<Use> _uses;
    std::map<std::string, Types, std::less<>> _declared;  // by the name of what takes something
    /// The types of their fields in order. Files may have structs of one name.
    std::map<std::string, std::vector<std::vector<std::string>>, std::less<>> _structs;
};

}  // namespace tools
