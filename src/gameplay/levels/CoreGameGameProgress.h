#pragma once

#include "core/storage/SavedBytes.h"

#include <cstdint>
#include <string>
#include <vector>

namespace gameplay {

class GameProfileManager;

/// Which levels of the main sequence the player has completed. Kept in "progress.dat": the levels' numbers,
/// four bytes each, the latest at the end.
class CoreGameGameProgress final : public engine::Tracked {
public:
    /// Players of a version without this file have completed levels 1 to the number in their profile. A
    /// profile that has been lost learns from this file how many there were.
    CoreGameGameProgress(core::LocalStorage& storage, GameProfileManager& profile);

    const std::vector<std::int32_t>& CompletedLevelsIds() const { return _completedLevelsIds; }
    /// One that is completed again moves to the end.
    void AddCompletedLevel(std::int32_t levelId);

private:
    bool Load();
    void Save();

    core::SavedBytes _file;
    std::vector<std::int32_t> _completedLevelsIds;
};

}  // namespace gameplay
