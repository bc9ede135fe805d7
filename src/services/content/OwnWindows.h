#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace ui {
class UiSceneSettings;
}

namespace services {

/// Windows that a package brings stand in for windows of the game, to which their code was written. Why they
/// can't, with the file; empty: they can. `replaceable` are settings of the game that name those windows:
/// "popups/windows".
std::string FaultOfOwnWindows(
    const ui::UiSceneSettings& own, std::initializer_list<std::string_view> replaceable);

}  // namespace services
