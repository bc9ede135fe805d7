#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>

namespace app {

/// The options of the command line.
struct Options {
    std::string Device = "phone";
    bool IsLandscape = false;
    std::string Language;  // empty: the system's language
    std::string Assets;    // a folder with files that replace the game's own; may be empty
    std::string Data;      // the folder for saved data; empty: the user's own one
    std::optional<std::uint64_t> Seed;
    std::string Servers;  // the address of this machine's servers; empty: there are none
    bool IsOffline = false;
    bool IsHeadless = false;
    std::string Script;  // the game plays this script and ends
    bool IsDrawn = false;
    std::string Film;  // the folder for a script's pictures; empty: there are none
    std::string Shot;  // the game takes this picture and ends
    std::string Theme;
    std::string Open;
    bool WantsHelp = false;
};

engine::Result<Options> ReadOptions(std::span<const char* const> arguments);
std::string OptionsHelp();

}  // namespace app
