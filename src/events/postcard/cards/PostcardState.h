#pragma once

#include "engine/base/EnumNames.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace events::postcard {

/// The states of a level on a card. Their numbers are stored.
enum class PostcardLevelState : std::uint8_t { Locked = 0, Unlocked = 1, Played = 2, Complete = 3 };
engine::AsWritten Names(PostcardLevelState);

/// One level on a card.
struct CellState {
    PostcardLevelState State = PostcardLevelState::Unlocked;
    float Progress = 0;  // 0..1, how much of the level is done
    std::uint32_t Difficulty = 0;
    std::uint32_t BackgroundId = 0;
    std::string LevelId = {};
    std::uint32_t Meta = 0;  // of the level in the balance, for a preview of it

    bool IsWon() const { return State == PostcardLevelState::Complete; }
};

enum class StageState { Locked, Playing, Complete };

/// A postcard: a square of levels, row by row from the top.
struct CardState {
    std::vector<CellState> Cells;
    StageState State = StageState::Locked;
    std::uint32_t EventId = 0, Stage = 0;  // for the card's animation; its number counts from 0

    std::size_t Won() const {
        return static_cast<std::size_t>(std::ranges::count_if(Cells, &CellState::IsWon));
    }
    /// The first level on this card that isn't won, or none if all are won.
    std::optional<std::size_t> FirstOpen() const {
        const auto open = std::ranges::find_if_not(Cells, &CellState::IsWon);
        return open == Cells.end() ? std::nullopt : std::optional<std::size_t>(open - Cells.begin());
    }
};

/// The place of a level. Both numbers count from 0.
struct CellPlace {
    std::size_t Card = 0, Cell = 0;
    bool operator==(const CellPlace&) const = default;
};

/// All cards of an event. `Current` is the index of the card that is being played.
struct PostcardState {
    std::vector<CardState> Cards;
    std::size_t Current = 0;

    bool IsComplete() const {
        return std::ranges::all_of(Cards, [](const CardState& card) { return !card.FirstOpen(); });
    }
    /// The number of a level, counted over all cards from 1.
    std::size_t NumberOf(const CellPlace& place) const {
        std::size_t number = place.Cell + 1;
        for (std::size_t card = 0; card < place.Card; ++card) number += Cards[card].Cells.size();
        return number;
    }
    /// Sets the state of each card. The current card can be played, or the first open one after it.
    void SortCards();
};

}  // namespace events::postcard
