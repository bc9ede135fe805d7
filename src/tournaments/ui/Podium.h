#pragma once

#include "tournaments/ui/PlayerRow.h"

#include <span>
#include <vector>

namespace tournaments {

/// The first three places.
class Podium final : public engine::Component {
public:
    static constexpr int Places = 3;

    static void Fields(Podium& self, engine::Visitor& visit) { visit("places", self._places); }

    /// There may be fewer players than places.
    void Show(std::span<const PlayerRowState> players, const OwnLook& own) {
        for (std::size_t i = 0; i < _places.size(); ++i) {
            _places[i]->GetNode().SetActive(i < players.size());
            if (i < players.size()) _places[i]->Show(players[i], own);
        }
    }

private:
    std::vector<engine::Ref<PlayerRow>> _places;  // the first one first
};

}  // namespace tournaments
