#pragma once

#include "core/storage/SavedBytes.h"

#include <cstdint>
#include <vector>

namespace gameplay {

class GameProfileManager;

/// The levels of the main sequence that the player has completed. The file "progress.dat" holds their
/// numbers, four bytes each, with the latest at the end.
class CoreGameGameProgress final : public engine::Tracked {
public:
    /// If "progress.dat" is missing or empty, as many levels count as completed as the player's profile says,
    /// from level 1 on. If the profile is lost, it gets this number from the file.
    CoreGameGameProgress(core::LocalStorage& storage, GameProfileManager& profile);

    const std::vector<std::int32_t>& CompletedLevelsIds() const { return _completedLevelsIds; }
    /// Adds a level at the end of the completed ones. A level that was completed before moves there.
    void AddCompletedLevel(std::int32_t levelId);

private:
    bool Load();
    void Save();

    core::SavedBytes _file;
    std::vector<std::int32_t> _completedLevelsIds;
};

}  // namespace gameplay
