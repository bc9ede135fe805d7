#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <filesystem>
#include <string>
#include <vector>

namespace tools {

/// The level texts of the repository. A file is named by its level's number, which is also its place in the
/// game.
struct LevelFolder {
    std::filesystem::path Path;

    /// By number. Each fault names its file.
    engine::Result<std::vector<gameplay::LevelData>> Read() const;
    void Write(const gameplay::LevelData& level) const;
};

/// Throws when the file can't be read or written: a tool then stops with the reason.
std::string ReadText(const std::filesystem::path& path);
void WriteFile(const std::filesystem::path& path, const std::string& bytes);

}  // namespace tools
