#include "shell/startup/PlayVerbs.h"

#include "core/container/ProjectContext.h"
#include "engine/debug/Script.h"
#include "engine/device/Device.h"
#include "engine/input/HitTest.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/records/GameSaveDataManager.h"

#include <optional>

namespace shell {

namespace {

using gameplay::GameBoard;
using Call = engine::ScriptBook::Call;

constexpr double BetweenTaps = 0.4;  // seconds

// Where a finger reaches the arrow: at one of its dots that nothing covers. In pixels.
std::optional<engine::Vec2> PointOf(const GameBoard& board, int arrow) {
    for (const auto dot : board.Rules()->Dots(arrow)) {
        const engine::Vec2 point = board.ScreenPointOf(dot);
        const auto hits = engine::HitTest(point);
        if (!hits.empty() && hits.front().Node->InParents<GameBoard>() == &board) return point;
    }
    return std::nullopt;
}

bool IsMistake(int arrow) {
    const auto* save = core::ProjectContext::GetInstance<gameplay::GameSaveDataManager>();
    return save->Model()->Arrows.at(static_cast<std::size_t>(arrow)).State == gameplay::ArrowState::Mistake;
}

engine::Result<void> TapArrow(const Call& call, bool isFree) {
    const auto* board = engine::FindFirst<GameBoard>();
    if (!board || !board->Rules()) return engine::Fail("no level is being played");
    for (int arrow = 0; arrow < board->Rules()->ArrowCount(); ++arrow) {
        if (!board->Rules()->IsOnField(arrow) || board->Rules()->FindBlocker(arrow).has_value() == isFree)
            continue;
        if (!isFree && IsMistake(arrow)) continue;  // it would cost nothing
        if (const auto point = PointOf(*board, arrow)) {
            call.Hands.Tap(*point / engine::Device().Scale());
            call.Hands.Run(BetweenTaps);
            return {};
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

}  // namespace

void AddPlayVerbs() {
    auto& scripts = engine::Scripts();
    scripts.Add("release", "", [](const Call& call) { return TapArrow(call, true); });
    scripts.Add("mistake", "", [](const Call& call) { return TapArrow(call, false); });
    scripts.Add("solve", "", Solve);
}

}  // namespace shell
