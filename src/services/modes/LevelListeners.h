#pragma once

#include "gameplay/modes/GameData.h"

#include <algorithm>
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

    /// Those that are there at its start. Who leaves meanwhile isn't told any more.
    void Tell(const std::function<void(ILevelListener&)>& what) const {
        for (ILevelListener* listener : std::vector(_all)) {
            if (std::ranges::find(_all, listener) != _all.end()) what(*listener);
        }
    }

private:
    std::vector<ILevelListener*> _all;
};

}  // namespace services
