#pragma once

#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"
#include "events/postcard/cards/PostcardLayout.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace events::postcard {

/// The colors of a cell, as theme keys.
struct CellColors {
    void Fields(engine::Visitor& visit);

    std::int32_t Difficulty = 0;
    engine::ColorKey Tile = "um_ev_postcard_cell"_color;
    engine::ColorKey Lip = "um_ev_postcard_cell_lip"_color;
    engine::ColorKey Mark = "um_ev_postcard_cell_dot"_color;
    engine::ColorKey Ring = "um_ev_postcard_cell_lip"_color;  // the part of the ring that isn't filled yet
};

/// The background of a cell, below its mark.
struct CellBackground {
    void Fields(engine::Visitor& visit);

    std::uint32_t BackgroundId = 0;
    std::shared_ptr<const engine::Template> Template;
};

struct CardLook {
    void Fields(engine::Visitor& visit);

    std::shared_ptr<const engine::Sprite> Picture;  // the card's picture, 300 by 300
    std::shared_ptr<const engine::Sprite> Stamp;    // appears on the full card
    /// An animation on the full card, while the card is in view. See StageAnimation.
    std::shared_ptr<const engine::Template> Done;
};

/// The look of an event's postcards, from its package's `screen.xml`.
struct PostcardLook {
    using Picture = std::shared_ptr<const engine::Sprite>;
    void Fields(engine::Visitor& visit);

    std::vector<CardLook> Cards;
    Picture Cell;               // 80 by 80, white; covers a piece of the picture
    Picture MarkNext, MarkWon;  // in the middle of the chosen cell, and of one that falls off
    Picture Locked;             // the picture of a card that isn't open yet
    std::vector<CellColors> Difficulties = {{}};  // a difficulty that isn't listed has the last colors
    CellColors Selected{-1,
        "um_ev_postcard_next"_color,
        "um_ev_postcard_next_lip"_color,
        "white"_color,
        "um_ev_postcard_next_lip"_color};
    std::vector<CellBackground> Backgrounds;
    // The mark of the chosen cell: its size in a new level and in one that was begun, then its pulse: how
    // small it gets, and in how many seconds.
    float IconUnlockedScale = 1, IconInProgressScale = 0.7f;
    float SelectedAnimationScale = 0.8f, SelectedAnimationDuration = 0.6f;
    bool FadesNeighbours = false;  // makes the cards beside the middle one paler
    bool FadesCounters = true;     // hides the counters of these cards
    float CardSpacePhone = 10, CardSpaceTablet = 56;  // the gap between two cards, in units
    /// The button's texts: on cards before the one that is played, on that one, and on cards after it.
    engine::TextKey KeyGoNext = "events_postcard_next"_text, KeyCurrent = "main_screen_button_new_game"_text,
                    KeyGoBack = "events_postcard_back"_text;
    PostcardLayoutSettings Layout;

    const CellColors& ColorsOf(std::uint32_t difficulty) const;
};

}  // namespace events::postcard
