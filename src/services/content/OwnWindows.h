#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace ui {
class UiSceneSettings;
}

namespace services {

/// Checks windows from a package that replace windows of the game: the game's code needs certain parts in
/// them. Returns the file and the reason why one can't be used, or an empty text. `replaceable` are the
/// game's settings that list those windows: "popups/windows".
std::string FaultOfOwnWindows(
    const ui::UiSceneSettings& own, std::initializer_list<std::string_view> replaceable);

}  // namespace services
