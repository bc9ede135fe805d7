#include "tournaments/ui/Podium.h"

#include "engine/tween/Targets.h"

namespace tournaments {

namespace {

constexpr float AvatarHeight = 48;      // of its part above the column
constexpr float FromOneToNext = 0.08f;  // seconds until the next column begins to move

}  // namespace

void Podium::Show(std::span<const PlayerRowState> players, const OwnLook& own) {
    for (std::size_t i = 0; i < _places.size(); ++i) {
        _places[i]->GetNode().SetActive(i < players.size());
        if (i < players.size()) _places[i]->Show(players[i], own);
    }
}

void Podium::Stand() {
    for (int place = 0; place < Places; ++place) {
        engine::Kill(_moves[place]);
        ColumnAt(place).Pos.Y = 0;
    }
}

void Podium::Sink(int first, int last) {
    for (int place = first; place <= last; ++place) {
        engine::Rect& column = ColumnAt(place);
        _moves[place] =
            engine::MoveY(column, -column.Height() - AvatarHeight, SinkTime).Ease(engine::Ease::InCubic);
    }
}

void Podium::Rise(int first, int last) {
    for (int place = first; place <= last; ++place) {
        _moves[place] =
            engine::MoveY(ColumnAt(place), 0, RiseTime - FromOneToNext * static_cast<float>(Places - 1))
                .Delay(FromOneToNext * static_cast<float>(last - place))
                .Ease(engine::Ease::OutBack);
    }
}

}  // namespace tournaments
