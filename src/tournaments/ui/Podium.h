#pragma once

#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "tournaments/ui/PlayerRow.h"

#include <array>
#include <span>
#include <vector>

namespace tournaments {

/// Shows the first three places.
class Podium final : public engine::Component {
public:
    static constexpr int Places = 3;

    void Fields(engine::Visitor& visit) { VISIT(_places); }

    /// Shows the first three players, or fewer if the board has no more.
    void Show(std::span<const PlayerRowState> players, const OwnLook& own);
    /// Ends all animations and puts every column in its place.
    void Stand();

    // ---- Players who change places: their columns sink behind the paper and rise again with other players
    static constexpr float SinkTime = 0.35f, RiseTime = 0.5f;
    void Sink(int first, int last);
    void Rise(int first, int last);

    /// The player on this column.
    const engine::Node& At(int place) const { return _places.at(place)->GetNode(); }

private:
    engine::Rect& ColumnAt(int place) const { return engine::RectOf(At(place)); }

    std::vector<engine::Ref<PlayerRow>> _places;  // sorted by place
    std::array<engine::Tween, Places> _moves;
};

}  // namespace tournaments
