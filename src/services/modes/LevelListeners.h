#pragma once

#include "gameplay/modes/GameData.h"

#include <algorithm>
#include <functional>
#include <vector>

namespace services {

/// A listener hears what happens in the levels of all modes: see `Feature::AddLevelListener`.
class ILevelListener {
public:
    virtual ~ILevelListener() = default;

    virtual void OnLevelStarted(const gameplay::IGameData&) {}
    /// Called when arrows have just left the field; `count` is their number.
    virtual void OnArrowsFreed(const gameplay::IGameData&, int /*count*/) {}
    /// Called inside the `core::Deed` of the win: everything that is saved here is saved together with the
    /// win, or neither is.
    virtual void OnLevelWon(const gameplay::IGameData&) {}
    virtual void OnLevelLost(const gameplay::IGameData&) {}
    /// Called between a won level and its win screen. A listener that shows something there returns true, and
    /// calls `done` when the win screen may open. The listeners after it aren't asked.
    virtual bool PlayBeforeWin(const gameplay::IGameData&, const std::function<void()>& /*done*/) {
        return false;
    }
};

class LevelListeners final {
public:
    void Register(ILevelListener& listener) { _all.push_back(&listener); }
    void Unregister(ILevelListener& listener) { std::erase(_all, &listener); }

    /// Calls the listeners that exist now. A listener that is removed meanwhile isn't called any more.
    void Tell(const std::function<void(ILevelListener&)>& what) const {
        for (ILevelListener* listener : std::vector(_all)) {
            if (std::ranges::find(_all, listener) != _all.end()) what(*listener);
        }
    }

private:
    std::vector<ILevelListener*> _all;
};

}  // namespace services
