#pragma once

#include "core/storage/SavedBytes.h"

#include <cstdint>
#include <string>
#include <vector>

namespace gameplay {

class GameProfileManager;

/// The levels of the main sequence that the player has completed. The file "progress.dat" holds their
/// numbers, four bytes each, with the latest at the end.
class CoreGameGameProgress final : public engine::Tracked {
public:
    /// For players of an older game without this file, levels 1 to the number in their profile are completed.
    /// A lost profile gets its number from this file.
    CoreGameGameProgress(core::LocalStorage& storage, GameProfileManager& profile);

    const std::vector<std::int32_t>& CompletedLevelsIds() const { return _completedLevelsIds; }
    /// Adds a level. A level that is in the list already moves to its end.
    void AddCompletedLevel(std::int32_t levelId);

private:
    bool Load();
    void Save();

    core::SavedBytes _file;
    std::vector<std::int32_t> _completedLevelsIds;
};

}  // namespace gameplay
