#pragma once

#include "engine/base/Result.h"

#include <algorithm>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace tools {

using Arguments = std::span<const std::string>;

/// One job of `./fletch`, or one of those that it consists of: `./fletch levels draw`.
/// Returns the program's exit code; 2 means that the arguments made no sense.
struct Verb {
    const char* Name;
    const char* Help;  // its arguments, and what it does
    int (*Run)(Arguments arguments);
    bool IsForProject = false;  // it works on the files of the folder where it is called
};

/// Each has its own folder in tools/ and a row in Verbs.cpp.
std::span<const Verb> AllVerbs();

/// Runs the one that the first argument names. If there is none, or it can't use the others, it prints what
/// there is; `program` is what stands before their names.
int RunOneOf(std::span<const Verb> verbs, Arguments arguments, const std::string& program);

/// Takes `--lang de` out of the words, if it is there: `TakeOption(words, "--lang", language)`.
template <class T>
void TakeOption(std::vector<std::string>& words, std::string_view option, T& value) {
    const auto at = std::ranges::find(words, option);
    if (at == words.end() || at + 1 == words.end()) return;
    value = at[1];
    words.erase(at, at + 2);
}

/// A tool has nobody to hand a fault on to but its user.
template <class T>
T OrStop(engine::Result<T> result, const std::string& where = {}) {
    if (!result) throw std::runtime_error(where + result.Fault());
    if constexpr (!std::is_void_v<T>) return std::move(result).Value();
}

}  // namespace tools
