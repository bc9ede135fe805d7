#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>

namespace app {

/// What the command line asks for.
struct Options {
    std::string Device = "phone";
    bool IsLandscape = false;
    std::string Language;  // none: the system's
    std::string Assets;    // files that stand before the game's own; none: there are none
    std::string Data;      // where it saves; none: the user's own folder
    std::optional<std::uint64_t> Seed;
    std::string Servers;  // the address of those for this machine; none: there are none
    bool IsOffline = false;
    bool IsHeadless = false;
    std::string Script;  // plays it and ends
    std::string Shot;    // takes a picture and ends
    std::string Theme;
    std::string Open;
    bool WantsHelp = false;
};

engine::Result<Options> ReadOptions(std::span<const char* const> arguments);
std::string OptionsHelp();

}  // namespace app
