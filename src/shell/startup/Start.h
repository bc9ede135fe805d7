#pragma once

#include <string>

namespace shell {

struct StartOptions {
    std::string Open;   // a window or gallery to begin with; none: as a player does
    std::string Theme;  // none: the one chosen last
};

/// Begins with the first scene. The engine runs already.
void StartGame(const StartOptions& options);

}  // namespace shell
