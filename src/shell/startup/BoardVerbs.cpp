#include "core/container/ProjectContext.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Script.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/modes/NextLevel.h"
#include "shell/startup/Verbs.h"

#include <cmath>

namespace shell {

namespace {

using core::ProjectContext;
using engine::Vec2;
using gameplay::GameBoard;
using Call = engine::ScriptBook::Call;

GameBoard* BoardInPlay() {
    auto* board = engine::FindFirst<GameBoard>();
    return board && board->Rules() ? board : nullptr;
}

engine::Result<int> NumberIn(const Call& call) {
    std::int64_t number = 0;
    if (!engine::ParseWhole(call.Words[0], number) || number < 1) return engine::Fail("that is no number");
    return static_cast<int>(number);
}

/// Goes to a level as if the player had won all levels before it. There is no way back to an earlier level.
engine::Result<void> GoToLevel(const Call& call) {
    const auto level = NumberIn(call);
    if (!level) return engine::Fail(level.Fault());
    auto* progress = ProjectContext::TryGetInstance<gameplay::CoreGameGameProgress>();
    if (!progress) return engine::Fail("the game is still starting");
    for (int id = 1; id < *level; ++id) progress->AddCompletedLevel(id);
    ProjectContext::GetInstance<gameplay::GameProfileManager>()->SetLevelsCompleted(
        gameplay::GameMode::Default, static_cast<std::uint32_t>(*level - 1));
    const engine::Ref<GameBoard> before = BoardInPlay();
    (void)services::StartNextLevel(true);
    for (double waited = 0; !BoardInPlay() || before; waited += 1.0 / 60) {
        if (waited > 5) return engine::Fail("the level doesn't begin");
        call.Hands.Step();
    }
    return {};
}

engine::Result<void> Fumble(const Call& call) {
    const auto times = NumberIn(call);
    if (!times) return engine::Fail(times.Fault());
    const auto* board = BoardInPlay();
    if (!board) return engine::Fail("no level is being played");
    const Vec2 middle = engine::MiddleOf(board->GetNode());
    auto& chance = engine::Random();
    const auto anywhere = [&] { return middle + Vec2{chance.Range(-130, 130), chance.Range(-130, 130)}; };
    for (int i = 0; i < *times; ++i) {
        if (chance.Int(0, 2)) {
            const Vec2 from = anywhere();
            Vec2 to = anywhere();
            // A drag must be long enough, or it would count as a tap.
            if ((to - from).Length() < 30) to = from + Vec2{30, 0};
            call.Hands.Drag(from, to, chance.Range(0.05f, 0.3f));
        } else {
            const float from = chance.Range(40, 260);
            const float to = chance.Int(0, 3) ? chance.Range(40, 260) : from + 2;
            const float seconds = chance.Range(0.1f, 0.4f);
            // The two fingers of a pinch may also touch the screen beside the board.
            call.Hands.Pinch(anywhere(), from, to, seconds);
        }
        if (chance.Int(0, 2)) call.Hands.Run(chance.Range(0, 0.2f));
    }
    return {};
}

/// Checks the board's place along one axis. A field that fits must be completely visible and in the middle. A
/// larger one must leave no empty paper at its side.
bool IsInPlace(float first, float last, float distance, float from, float to) {
    const float before = first - from, behind = to - last;
    const float air = 1.8f * distance;
    if (last - first + air <= to - from)
        return before > 0 && behind > 0 && std::abs(before - behind) < 2.1f * distance;
    return before < 1.5f * distance && behind < 1.5f * distance;
}

engine::Result<void> ExpectInPlace(const Call&) {
    const auto* board = BoardInPlay();
    const auto* above = engine::FindShown("field/fade_top");
    const auto* below = engine::FindShown("field/fade_bottom");
    if (!board || !above || !below) return engine::Fail("no level is being played");
    const auto heightOf = [](const engine::Node& node, Vec2 point) {
        return engine::WorldToScreen(node.ToWorld(point)).Y;
    };
    const float top = heightOf(*above, engine::RectOf(*above).Box().Min());
    const float bottom = heightOf(*below, engine::RectOf(*below).Box().Max());
    const engine::Box sheet = engine::RectOf(board->GetNode()).Box();
    const float left = engine::WorldToScreen(board->GetNode().ToWorld({sheet.Min().X, 0})).X;
    const float right = engine::WorldToScreen(board->GetNode().ToWorld({sheet.Max().X, 0})).X;

    const auto& rules = *board->Rules();
    const Vec2 first = board->ScreenPointOf({0, rules.Height() - 1});
    const Vec2 last = board->ScreenPointOf({rules.Width() - 1, 0});
    const float distance = (last.X - first.X) / static_cast<float>(rules.Width() - 1);
    if (IsInPlace(first.X, last.X, distance, left, right) &&
        IsInPlace(first.Y, last.Y, distance, bottom, top)) {
        return {};
    }
    return engine::Fail(engine::Format("the field reaches from {0:0} {1:0} to {2:0} {3:0}, "
                                       "the free part of the sheet from {4:0} {5:0} to {6:0} {7:0}",
        first.X,
        first.Y,
        last.X,
        last.Y,
        left,
        bottom,
        right,
        top));
}

engine::Result<void> TapAtOnce(const Call& call) {
    const auto* board = BoardInPlay();
    if (!board) return engine::Fail("no level is being played");
    while (!board->NoArrowsLeft()) {
        const auto free = board->GetReleasableArrows();
        if (free.empty()) return engine::Fail("no arrow may leave");
        const int number = free.front();
        call.Hands.Tap(board->ScreenPointOf(board->Rules()->Dots(number)[0]) / engine::Device().Scale());
        if (board->Rules()->IsOnField(number))
            return engine::Fail(engine::Format("a tap on arrow {0} is lost", number));
    }
    return {};
}

}  // namespace

void AddBoardVerbs() {
    auto& scripts = engine::Scripts();
    scripts.Add("level", "NUMBER", "goes to that one", GoToLevel);
    scripts.Add("fumble", "TIMES", "drags and pinches the board wildly", Fumble);
    scripts.Add("in_place", "", "the board must lie where it belongs", ExpectInPlace);
    scripts.Add("at_once", "", "taps each arrow as soon as it may leave; each tap must count", TapAtOnce);
}

}  // namespace shell
