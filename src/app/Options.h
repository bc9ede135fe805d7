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
    std::string Data;      // where it saves; none: the user's own folder
    std::optional<std::uint64_t> Seed;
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
