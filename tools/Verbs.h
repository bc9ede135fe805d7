#pragma once

#include <span>
#include <string>

namespace tools {

using Arguments = std::span<const std::string>;

/// One job of `./fletch`. Each has its own folder in tools/ and a row in Verbs.cpp.
/// Returns the program's exit code; 2 means that the arguments made no sense.
struct Verb {
    const char* Name;
    const char* Help;  // its own verbs and arguments, one line
    int (*Run)(Arguments arguments);
};

std::span<const Verb> AllVerbs();
int Help(Arguments);  // prints them

}  // namespace tools
