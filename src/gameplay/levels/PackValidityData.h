#pragma once

#include "core/data/Version.h"

#include <string_view>

namespace gameplay {

/// What a look at a level file told. An unsound one may still have a version.
struct PackValidityData {
    bool IsValid = false;
    core::Version Version{0, 0, 0};
};

// Both level files begin with their version as one number: 10203 is 1.2.3.
//   level order   the levels' numbers follow, four bytes each
//   level pack    a package with the levels by their numbers follows, and the CRC-32 of all before it
constexpr std::size_t LevelFileVersionSize = 4;

PackValidityData SequenceValidityCheck(std::string_view file);
PackValidityData LevelsValidityCheck(std::string_view file);
/// Empty for a file that is too short to have one.
std::string_view PackageIn(std::string_view levelPack);

}  // namespace gameplay
