#pragma once

#include <string>

namespace shell {

struct StartOptions {
    std::string Open;   // the first window or gallery; empty: the usual start
    std::string Theme;  // empty: the theme that was chosen last
};

/// Opens the first scene. The engine must be running.
void StartGame(const StartOptions& options);

}  // namespace shell
