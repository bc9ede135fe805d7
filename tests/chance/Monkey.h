#pragma once

#include "engine/base/Random.h"
#include "engine/debug/TestApp.h"

#include <functional>
#include <string>

namespace engine {
class Node;
}

namespace chance {

/// Plays without sense: taps whatever can be tapped, turns the device, leaves and comes back, while servers
/// and plugins do what they like. Now and then it does win a level, or nobody would earn anything.
class Monkey {
public:
    /// `tell` hears of everything before it is done.
    Monkey(engine::TestApp& app, std::uint64_t seed, std::function<void(const std::string&)> tell)
        : _app(app), _dice(seed), _tell(std::move(tell)) {}

    static void TellAll(const std::string& fault);  // the servers

    /// One deed and a short wait.
    void Act();
    /// Plays a level up to there. No frame has seen the tap yet. False: there was no level to win.
    bool TapLastArrow();
    /// Servers, network and plugins are as they should be again.
    void EndFaults();
    /// What went wrong on the way to a won level, if the game is in order otherwise.
    std::string WinLevel();

private:
    bool Happens(float share) { return _dice.Float() < share; }
    template <class T, std::size_t N>
    const T& OneOf(const T (&things)[N]) {
        return things[static_cast<std::size_t>(_dice.Int(0, static_cast<int>(N)))];
    }
    engine::Vec2 Anywhere();
    const engine::Node* SomethingToTap();
    std::string Play(const std::string& script);

    void TapSomething();
    void TapTwoAtOnce();
    void PlayOnBoard();
    void GoOn();  // as somebody who wants to win: solves the level, or takes the way to one
    void Drag();
    void Leave();
    void ChangeClock();
    void SpoilServer();
    void SpoilAds();

    engine::TestApp& _app;
    engine::RandomSource _dice;
    std::function<void(const std::string&)> _tell;
};

}  // namespace chance
