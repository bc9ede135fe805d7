#include "gameplay/levels/LevelDataConfig.h"

namespace gameplay {

void LevelDataConfig::Fields(LevelDataConfig& self, engine::Visitor& visit) {
    visit("levelsAssetName", self._levelsAssetName);
    visit("levelsWharfLink", self._levelsWharfLink);
    visit("checkLevelsForUpdate", self._checkLevelsForUpdate);
    visit("sequenceAssetName", self._sequenceAssetName);
    visit("sequenceWharfLink", self._sequenceWharfLink);
    visit("checkSequenceForUpdate", self._checkSequenceForUpdate);
}

}  // namespace gameplay
