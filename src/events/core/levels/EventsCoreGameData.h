#pragma once

#include "events/core/api/EventPlayRequest.h"
#include "gameplay/modes/GameData.h"

#include <memory>
#include <string>
#include <utility>

namespace events {

/// A level that a live event wants played.
class EventsCoreGameData final : public gameplay::IGameData {
public:
    EventsCoreGameData(
        gameplay::GameMode mode, EventPlayRequest request, std::shared_ptr<gameplay::LevelData> level)
        : Request(std::move(request)), _mode(mode), _level(std::move(level)) {}

    std::string LevelId() const override { return Request.LevelId; }
    /// Below the event's number, so that all of its levels can be forgotten with it.
    std::string SaveName() const override { return std::to_string(Request.EventId) + "/" + Request.LevelId; }
    std::string LevelName() const override { return std::to_string(Request.LevelNum); }
    gameplay::LevelDifficulty Difficulty() const override { return _level->Difficulty; }
    gameplay::GameMode GameMode() const override { return _mode; }
    std::shared_ptr<gameplay::LevelData> LevelData() const override { return _level; }

    EventPlayRequest Request;

private:
    gameplay::GameMode _mode;
    std::shared_ptr<gameplay::LevelData> _level;
};

}  // namespace events
