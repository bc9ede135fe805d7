#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Memory.h"
#include "engine/debug/Script.h"
#include "engine/device/Device.h"
#include "engine/input/HitTest.h"
#include "engine/net/Http.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Tween.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "shell/startup/Verbs.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <csignal>
#include <initializer_list>
#include <optional>
#include <thread>
#include <utility>

namespace shell {

namespace {

using gameplay::GameBoard;
using Call = engine::ScriptBook::Call;

constexpr double BetweenTaps = 0.4;  // seconds between two taps

// A point, in pixels, where a finger can tap the arrow: one of its dots that nothing covers.
std::optional<engine::Vec2> PointOf(const GameBoard& board, int arrow) {
    for (const auto dot : board.Rules()->Dots(arrow)) {
        const engine::Vec2 point = board.ScreenPointOf(dot);
        const engine::Node* hit = engine::HitTest(point).Node;
        if (hit && hit->InParents<GameBoard>() == &board) return point;
    }
    return std::nullopt;
}

bool IsMistake(int arrow) {
    const auto* save = core::ProjectContext::GetInstance<gameplay::GameSaveDataManager>();
    return save->Model()->Arrows.at(arrow).State == gameplay::ArrowState::Mistake;
}

// Whether this arrow should be tapped. With `isFree` it must be able to leave. Otherwise it must be blocked
// and not tapped yet.
bool IsWanted(const GameBoard& board, int arrow, bool isFree) {
    const auto& rules = *board.Rules();
    return rules.IsOnField(arrow) && rules.FindBlocker(arrow).has_value() != isFree &&
           (isFree || !IsMistake(arrow));
}

// Large levels are larger than the screen. So the finger drags the board until the arrow is in view.
void DragIntoView(const Call& call, const GameBoard& board, int arrow) {
    constexpr float furthest = 120;  // the longest drag, in units; it stays within the board on every device
    const float scale = engine::Device().Scale();
    const engine::Vec2 middle = engine::MiddleOf(board.GetNode());
    engine::Vec2 way = middle - board.ScreenPointOf(board.Rules()->Dots(arrow)[0]) / scale;
    if (way.Length() > furthest) way = way * (furthest / way.Length());
    call.Hands.Drag(middle, middle + way, 0.3);
    call.Hands.Run(BetweenTaps);
}

engine::Result<void> TapArrow(const Call& call, bool isFree) {
    constexpr int mostDrags = 20;
    for (int drags = 0; drags <= mostDrags; ++drags) {
        // The board is searched again after each drag, because the level may have ended meanwhile.
        const auto* board = engine::FindFirst<GameBoard>();
        if (!board || !board->Rules()) return engine::Fail("no level is being played");
        std::optional<int> outOfReach;
        for (int arrow = 0; arrow < board->Rules()->ArrowCount(); ++arrow) {
            if (!IsWanted(*board, arrow, isFree)) continue;
            if (const auto point = PointOf(*board, arrow)) {
                call.Hands.Tap(*point / engine::Device().Scale());
                call.Hands.Run(BetweenTaps);
                return {};
            }
            if (!outOfReach) outOfReach = arrow;
        }
        if (!outOfReach) break;
        // On small screens the words of a lesson may cover the last rows. A tap removes them.
        if (const auto* words = engine::FindShown("tutorial/tooltip")) {
            call.Hands.Tap(*words);
            call.Hands.Run(BetweenTaps);
        } else {
            DragIntoView(call, *board, *outOfReach);
        }
    }
    return engine::Fail(isFree ? "no arrow in reach can leave" : "no arrow in reach is blocked");
}

engine::Result<void> Solve(const Call& call) {
    while (true) {
        const auto* board = engine::FindFirst<GameBoard>();
        if (board && board->Rules() && board->NoArrowsLeft()) return {};
        if (auto tapped = TapArrow(call, true); !tapped) return tapped;
    }
}

// ---- Waiting until requests, animations and windows have come to rest

/// The reason why the game is busy. Empty if nothing more will happen without the player.
std::string Business() {
    if (engine::RequestsUnderWay() > 0) return "a request";
    const auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    const bool takesPresses = windows && windows->GetTop() && windows->TakesPresses();
    if (!takesPresses) return "a window on its way, or an input lock";
    for (const engine::TweenFacts& tween : engine::RunningTweens()) {
        // The pause between two attempts of a request doesn't make the game busy.
        if (tween.Owner == "platform::VNetwork") continue;
        if (!tween.IsPaused && std::isfinite(tween.Length)) return "an animation of " + tween.Owner;
    }
    return {};
}

engine::Result<void> Settle(const Call& call) {
    // The seconds that the game must be at rest, and the most seconds to wait for that.
    constexpr double quiet = 0.3, longest = 60;
    std::string business;
    for (double waited = 0, since = 0; since < quiet; waited += 0.05) {
        call.Hands.Run(0.05);
        business = Business();
        since = business.empty() ? since + 0.05 : 0;
        if (waited > longest) return engine::Fail("after a minute there is still " + business);
    }
    return {};
}

// ---- Winning levels, from wherever the player is

engine::Result<void> TapToLevel(const Call& call) {
    constexpr int longest = 60;  // seconds to wait for the next level
    const auto tapFirst = [&](std::initializer_list<const char*> buttons, const engine::Node* in = nullptr) {
        const auto shown = std::ranges::find_if(buttons, [in](auto name) {
            const engine::Node* node = engine::FindShown(name);
            while (in && node && node != in) node = node->Parent();
            return node;
        });
        if (shown != buttons.end()) call.Hands.Tap(*shown);
        return shown != buttons.end();
    };
    const ui::IWindowController* refused = nullptr;
    for (int seconds = 0; seconds < longest; ++seconds, call.Hands.Run(1)) {
        if (tapFirst({"native_screen/card/first"})) continue;  // perhaps above the next level already
        if (engine::FindShown("game_window")) return {};
        const auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
        const bool isReady = windows && windows->TakesPresses();
        const auto* top = isReady ? windows->GetTop() : nullptr;
        if (!top) continue;
        if (!top->GetView()->Find("middle/panel")) {
            // The menu stays below the screen of an event, which may have a node "start" of its own.
            if (!tapFirst({"buttons/next", "buttons/continue", "content/start"}, top->GetView()))
                call.Hands.Back();
        } else if (std::exchange(refused, top) != top) {
            // A popup that invites the player is left by the back key, because its button leads to another
            // screen.
            call.Hands.Back();
        } else {
            tapFirst({"middle/panel/cross", "middle/panel/buttons/first", "bottom/next"});
        }
    }
    return engine::Fail("the game offers no level");
}

/// Plays the next level, up to the screen after it.
engine::Result<void> WinNext(const Call& call) {
    if (auto there = TapToLevel(call); !there) return there;
    call.Hands.Run(4);
    if (auto solved = Solve(call); !solved) return solved;
    constexpr int longest = 20;  // seconds to wait until the window of the won level has closed
    for (int seconds = 0; seconds < longest && engine::FindShown("game_window"); ++seconds) call.Hands.Run(1);
    return {};
}

engine::Result<void> WinMore(const Call& call) {
    double levels = 0;
    if (!engine::ParseNumber(call.Words[0], levels)) return engine::Fail("that is no number of levels");
    for (; levels > 0; --levels) {
        if (auto won = WinNext(call); !won) return won;
    }
    return {};
}

// ---- Killing the game

// Kills the program after this many milliseconds, as the device may do.
engine::Result<void> AwaitDeath(const Call& call) {
    double milliseconds = 0;
    if (!engine::ParseNumber(call.Words[0], milliseconds)) return engine::Fail("that is no number");
    std::thread([milliseconds] {
        std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(milliseconds));
        ::raise(SIGKILL);
    }).detach();
    return {};
}

// Lets the game run in real time until it is killed.
[[noreturn]] void LiveOn(const Call& call) {
    constexpr double frame = 1.0 / 60;
    while (true) {
        call.Hands.Run(frame);
        std::this_thread::sleep_for(std::chrono::duration<double>(frame));
    }
}

engine::Result<void> Die(const Call& call) {
    if (auto awaited = AwaitDeath(call); !awaited) return awaited;
    LiveOn(call);
}

int ArrowsLeft(const GameBoard& board) {
    int count = 0;
    for (int arrow = 0; arrow < board.Rules()->ArrowCount(); ++arrow)
        count += board.Rules()->IsOnField(arrow);
    return count;
}

// Wins a level, and kills the program this many milliseconds after the last tap.
engine::Result<void> WinAndDie(const Call& call) {
    if (auto there = TapToLevel(call); !there) return there;
    call.Hands.Run(4);
    const auto* board = engine::FindFirst<GameBoard>();
    while (board && board->Rules() && ArrowsLeft(*board) > 1) {
        if (auto tapped = TapArrow(call, true); !tapped) return tapped;
    }
    // Waits until all files are written. That takes less time than a person needs for the next tap.
    engine::Tasks().Wait();
    if (auto awaited = AwaitDeath(call); !awaited) return awaited;
    if (auto tapped = TapArrow(call, true); !tapped) return tapped;
    LiveOn(call);
}

// ---- Playing many levels

// Plays one level after the other, and closes ads and windows of the device.
engine::Result<void> PlayOn(const Call& call) {
    constexpr double mostGrowth = 8;  // megabytes by which the game may grow, since levels differ in size
    constexpr int settled = 5;        // levels after which all caches are full
    double minutes = 0;
    if (!engine::ParseNumber(call.Words[0], minutes)) return engine::Fail("that is no number of minutes");
    const double end = engine::Clock().Real() + minutes * 60;
    int levels = 0;
    double before = 0;
    while (engine::Clock().Real() < end) {
        if (auto won = WinNext(call); !won) return won;
        if (++levels == settled) before = engine::AllocatedMegabytes();
    }
    const double growth = engine::AllocatedMegabytes() - before;
    engine::Log().Info(engine::Format("{0} levels played; memory grew by {1:0.00} MB", levels, growth));
    if (levels > settled && growth > mostGrowth) return engine::Fail("memory grows from level to level");
    return {};
}

}  // namespace

void AddPlayVerbs() {
    auto& scripts = engine::Scripts();
    scripts.Add("release", "", "taps one arrow that may leave", [](const Call& call) {
        return TapArrow(call, true);
    });
    scripts.Add(
        "mistake", "", "taps one that may not", [](const Call& call) { return TapArrow(call, false); });
    scripts.Add("solve", "", "taps all arrows", Solve);
    scripts.Add("win_next", "LEVELS", "wins so many main levels, from wherever the player is", WinMore);
    scripts.Add("play", "MINUTES", "level after level; memory must not grow", PlayOn);
    scripts.Add("settle", "", "waits until no answer, file, animation or window is under way", Settle);
    scripts.Add("die", "MILLISECONDS", "the program ends so soon, as when a device kills it", Die);
    scripts.Add("win_and_die", "MILLISECONDS", "the same right after a win", WinAndDie);
}

}  // namespace shell
