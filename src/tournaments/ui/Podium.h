#pragma once

#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "tournaments/ui/PlayerRow.h"

#include <array>
#include <span>
#include <vector>

namespace tournaments {

/// The first three places.
class Podium final : public engine::Component {
public:
    static constexpr int Places = 3;

    void Fields(engine::Visitor& visit) { VISIT(_places); }

    /// There may be fewer players than places.
    void Show(std::span<const PlayerRowState> players, const OwnLook& own);
    /// All columns stand where they belong, whatever moved them.
    void Stand();

    // ---- Places that change hands: down behind the paper, and up again with others on them
    static constexpr float SinkTime = 0.35f, RiseTime = 0.5f;
    void Sink(int first, int last);
    void Rise(int first, int last);

    /// Who stands there.
    const engine::Node& At(int place) const { return _places.at(place)->GetNode(); }

private:
    engine::Rect& ColumnAt(int place) const { return engine::RectOf(At(place)); }

    std::vector<engine::Ref<PlayerRow>> _places;  // the first one first
    std::array<engine::Tween, Places> _moves;
};

}  // namespace tournaments
