#pragma once

#include "gameplay/modes/GameMode.h"
#include "gameplay/modes/UsedBoosters.h"
#include "gameplay/records/LevelData.h"

#include <any>
#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace gameplay {

/// A level that is about to be played or is being played, and how far the player is. To start a level, make
/// one of these. A feature with its own levels derives a class from this one.
class IGameData {
public:
    virtual ~IGameData() = default;

    virtual std::string LevelId() const = 0;  // the level's id within its mode
    /// The name of the level's save within its mode. Levels that belong together may share a folder: "12/7".
    virtual std::string SaveName() const { return LevelId(); }
    virtual std::string LevelName() const { return LevelId(); }  // the level's name for the player
    virtual LevelDifficulty Difficulty() const = 0;
    virtual gameplay::GameMode GameMode() const = 0;
    /// The level's field and arrows. Null if the level couldn't be loaded.
    virtual std::shared_ptr<gameplay::LevelData> LevelData() const = 0;

    virtual float LevelProgress() const { return _progress; }  // share of arrows that have left
    virtual void SetLevelProgress(float progress) { _progress = progress; }
    float LevelTime = 0;  // seconds played in this attempt

    // ---- What live events and their reports also get about this attempt. This game sets neither.
    UsedBoosters Boosters;
    /// Further data, each for one kind of live events: the key is the kind's number, such as 101.
    std::map<std::uint32_t, std::any> EventData;

private:
    float _progress = 0;
};

/// A level of the main sequence.
class CoreGameData final : public IGameData {
public:
    explicit CoreGameData(
        std::shared_ptr<gameplay::LevelData> level, gameplay::GameMode mode = gameplay::GameMode::Default)
        : _level(std::move(level)), _mode(mode) {}

    std::string LevelId() const override { return _level ? std::to_string(_level->Id) : ""; }
    std::string LevelName() const override { return _level ? _level->Name : ""; }
    LevelDifficulty Difficulty() const override {
        return _level ? LevelDifficulty(_level->Difficulty) : LevelDifficulty::Easy;
    }
    gameplay::GameMode GameMode() const override { return _mode; }
    std::shared_ptr<gameplay::LevelData> LevelData() const override { return _level; }

private:
    std::shared_ptr<gameplay::LevelData> _level;
    gameplay::GameMode _mode;
};

}  // namespace gameplay
