#pragma once

#include "gameplay/modes/GameData.h"

#include <functional>
#include <vector>

namespace services {

/// Hears of all levels, whatever their mode: see `Feature::AddLevelListener`.
class ILevelListener {
public:
    virtual ~ILevelListener() = default;

    virtual void OnLevelStarted(const gameplay::IGameData&) {}
    /// So many arrows have just left the field.
    virtual void OnArrowsFreed(const gameplay::IGameData&, int /*count*/) {}
    /// Within the `core::Deed` of the win: what is saved now is saved with it, or the win isn't either.
    virtual void OnLevelWon(const gameplay::IGameData&) {}
    virtual void OnLevelLost(const gameplay::IGameData&) {}
};

class LevelListeners final {
public:
    void Register(ILevelListener& listener) { _all.push_back(&listener); }
    void Unregister(ILevelListener& listener) { std::erase(_all, &listener); }

    void Tell(const std::function<void(ILevelListener&)>& what) const {
        for (std::size_t i = 0; i < _all.size(); ++i) what(*_all[i]);
    }

private:
    std::vector<ILevelListener*> _all;
};

}  // namespace services
