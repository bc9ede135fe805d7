#pragma once

#include "engine/base/Clock.h"
#include "engine/debug/TestApp.h"
#include "tests/chance/Dice.h"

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
    /// A tournament server other than ours, or ours again.
    void ChangeTournaments();
    /// A life begins then, at this steady time. Servers go by the steady one, whatever the device's clock
    /// says.
    static engine::ManualTime Birth();
    /// The device's clock, which players set as they like.
    static double SecondsBehind(const engine::ManualTime& device);
    static void TellTime(const engine::ManualTime& device);

    /// One deed and a short wait.
    void Act();
    /// Plays a level up to there. No frame has seen the tap yet. False: there was no level to win.
    bool TapLastArrow();
    /// Time ends something, or a server, the network, an ad or the player does what nobody expects just now.
    void LetSomethingHappen();
    /// Servers, network and plugins are as they should be again.
    void EndFaults();
    /// What went wrong on the way to a won level, if the game is in order otherwise.
    std::string WinLevel();

private:
    engine::Vec2 Anywhere();
    const engine::Node* SomethingToTap();
    std::string Play(const std::string& script);

    void TapSomething();
    void TapTwoAtOnce();
    void PlayOnBoard();
    void GoOn();  // as somebody who wants to win: solves the level, or takes the way to one
    void Drag();
    void Leave();
    void MeetAMoment();  // while a window opens, slides or shows something first
    void ChangeClock();
    void SpoilServer();
    static void EndLies();
    void SpoilAds();

    engine::TestApp& _app;
    Dice _dice;
    std::function<void(const std::string&)> _tell;
};

}  // namespace chance
