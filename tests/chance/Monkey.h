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

/// A player without sense: taps whatever can be tapped, turns the device, leaves and comes back, while
/// servers and plugins do what they like. Now and then this player wins a level, because otherwise there
/// would be nothing to lose.
class Monkey {
public:
    /// `tell` is called with each action before the action is done.
    Monkey(engine::TestApp& app, std::uint64_t seed, std::function<void(const std::string&)> tell)
        : _app(app), _dice(seed), _tell(std::move(tell)) {}

    static engine::TestApp::Options AnyDevice(Dice& dice, std::uint64_t seed, std::string data = {});
    static void TellAll(const std::string& fault);  // all servers have this fault from now on
    /// Makes the tournament server answer in an unusual way, or in the usual way again.
    void ChangeTournaments();
    /// Makes a server answer late, wrongly or not at all, or switches the network off or on.
    void SpoilServer();
    /// The network goes while an answer is on its way, perhaps after its first half, and comes back later.
    void LoseNetwork();
    /// The time at which each player's life begins. Servers go by the steady clock, whatever the device's
    /// clock says.
    static engine::ManualTime Birth();
    /// How far the device's clock is behind the right time. Players set this clock as they like.
    static double SecondsBehind(const engine::ManualTime& device);
    static void TellTime(const engine::ManualTime& device);

    /// Does one thing, and usually waits a moment.
    void Act();
    /// Goes from the menu to the tournament or the awards, and stays there while something happens.
    void LookAround();
    /// Uses up hints or hearts, and asks for a video that brings new ones. It may still run at the end.
    void AskForVideo();
    /// Plays a level up to the tap on its last arrow. No frame has run since this tap. Returns false if there
    /// was no level to win.
    bool TapLastArrow();
    /// Does something unexpected just now: the player leaves or taps, or a server, the network or an ad
    /// changes how it answers.
    void LetSomethingHappen();
    /// Makes servers, network and plugins work as they should again.
    void EndFaults();
    /// Plays until a level is won. Returns an empty text, or why no level could be won.
    std::string WinLevel();

private:
    engine::Vec2 Anywhere();
    const engine::Node* SomethingToTap();
    std::string Play(const std::string& script);

    void TapSomething();
    void TapTwoAtOnce();
    void PlayOnBoard();
    void GoOn();  // plays like somebody who wants to win: solves the level, or takes the way to one
    bool TapOn(const char* path);  // returns false if the player can't reach such a node
    void Drag();
    void Leave();
    void MeetAMoment();  // something unexpected happens while a window opens, slides or shows something
    void ChangeClock();
    void SendAward();
    void SpoilAds();

    engine::TestApp& _app;
    Dice _dice;
    std::function<void(const std::string&)> _tell;
};

}  // namespace chance
