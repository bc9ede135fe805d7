#pragma once

#include "core/container/ContextBase.h"
#include "engine/assets/Assets.h"

#include <memory>
#include <string>
#include <string_view>

namespace shell {

/// Binds all features of the game, and stand-ins for those that it doesn't have.
///
/// Each file here joins one feature to the game, in a function with the file's name:
///   void JoinTournaments(core::ContextBase& game)
/// The build finds the function and writes the list, so no other code names the feature. Proverb.cpp is an
/// example, and docs/new-feature.md explains the rest.
void JoinFeatures(core::ContextBase& game);

/// Reads assets/FEATURE/settings.xml. Null if there is no such file: then the game doesn't have the feature.
/// A faulty file throws now, and not at the player's first tap.
template <class Settings>
std::shared_ptr<const Settings> SettingsOf(std::string_view feature) {
    const std::string name = std::string(feature) + "/settings";
    return engine::Assets().Exists(name + ".xml") ? engine::Assets().Get<Settings>(name) : nullptr;
}

}  // namespace shell
