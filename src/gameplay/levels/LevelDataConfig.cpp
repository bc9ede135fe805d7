#include "gameplay/levels/LevelDataConfig.h"

namespace gameplay {

void LevelDataConfig::Fields(engine::Visitor& visit) {
    VISIT(_levelsAssetName,
        _levelsWharfLink,
        _checkLevelsForUpdate,
        _sequenceAssetName,
        _sequenceWharfLink,
        _checkSequenceForUpdate);
}

}  // namespace gameplay
