#pragma once

#include "engine/data/Fields.h"

#include <string>

namespace gameplay {

/// The files with the main levels. Names are paths among the assets, links are resource ids on the makers'
/// servers.
class LevelDataConfig {
public:
    void Fields(engine::Visitor& visit);

    const std::string& LevelsAssetName() const { return _levelsAssetName; }
    const std::string& SequenceAssetName() const { return _sequenceAssetName; }
    /// The resource ids of the level pack and the level order; empty if the game shouldn't look for newer
    /// files.
    std::string LevelsWharfLink() const { return _checkLevelsForUpdate ? _levelsWharfLink : ""; }
    std::string SequenceWharfLink() const { return _checkSequenceForUpdate ? _sequenceWharfLink : ""; }

private:
    std::string _levelsAssetName;
    std::string _levelsWharfLink;
    bool _checkLevelsForUpdate = false;
    std::string _sequenceAssetName;
    std::string _sequenceWharfLink;
    bool _checkSequenceForUpdate = false;
};

}  // namespace gameplay
