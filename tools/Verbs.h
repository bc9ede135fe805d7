#pragma once

#include "engine/base/Result.h"

#include <algorithm>
#include <filesystem>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace tools {

using Arguments = std::span<const std::string>;

/// A command of `./fletch`, such as `levels`, or a command below it, such as `draw` in `./fletch levels
/// draw`. Returns the program's exit code; 2 means that the arguments are wrong.
struct Verb {
    const char* Name;
    const char* Help;  // the command's arguments, and what it does
    int (*Run)(Arguments arguments);
    bool IsForProject = false;  // the command works on files in the folder from which it is called
};

/// Each command has a folder in tools/ and a row in Verbs.cpp.
std::span<const Verb> AllVerbs();

/// Runs the command that the first argument names. If there is none, prints all commands; if its arguments are
/// wrong, what it takes. `program` is printed before their names.
int RunOneOf(std::span<const Verb> verbs, Arguments arguments, const std::string& program);

/// Removes an option such as `--lang de` from the words and sets its value: `TakeOption(words, "--lang",
/// language)`.
template <class T>
void TakeOption(std::vector<std::string>& words, std::string_view option, T& value) {
    const auto at = std::ranges::find(words, option);
    if (at == words.end() || at + 1 == words.end()) return;
    value = at[1];
    words.erase(at, at + 2);
}

/// Returns the value of a result. A fault ends the program, because only the user can do something about it.
template <class T>
T OrStop(engine::Result<T> result, const std::string& where = {}) {
    if (!result) throw std::runtime_error(where + result.Fault());
    if constexpr (!std::is_void_v<T>) return std::move(result).Value();
}

/// Reads a file that people write. Line ends may be those of Windows.
std::string ReadTextFile(const std::filesystem::path& file);

/// The path of the game's program, which is built together with this tool.
std::string GameProgram();

}  // namespace tools
