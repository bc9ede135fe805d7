#pragma once

#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"
#include "events/postcard/cards/PostcardLayout.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace events::postcard {

/// The colors of a cell, as theme keys.
struct CellColors {
    void Fields(engine::Visitor& visit);

    std::int32_t Difficulty = 0;
    engine::ColorKey Tile = "um_ev_postcard_cell"_color;
    engine::ColorKey Lip = "um_ev_postcard_cell_lip"_color;
    engine::ColorKey Mark = "um_ev_postcard_cell_dot"_color;
    engine::ColorKey Ring = "um_ev_postcard_cell_lip"_color;  // the rest of a begun level's ring
};

/// What lies on a cell below its mark.
struct CellBackground {
    void Fields(engine::Visitor& visit);

    std::uint32_t BackgroundId = 0;
    std::shared_ptr<const engine::Template> Template;
};

struct CardLook {
    void Fields(engine::Visitor& visit);

    std::shared_ptr<const engine::Sprite> Picture;  // 300 by 300
    std::shared_ptr<const engine::Sprite> Stamp;    // lands on the finished card
    /// Moves on the finished card while that is in sight, see CardAnimation.
    std::shared_ptr<const engine::Template> Done;
};

/// How an event draws its postcards: what its package says in `screen.xml`.
struct PostcardLook {
    using Picture = std::shared_ptr<const engine::Sprite>;
    void Fields(engine::Visitor& visit);

    std::vector<CardLook> Cards;
    Picture Cell;               // 80 by 80, white: covers its level's piece of the picture
    Picture MarkNext, MarkWon;  // in its middle, on the chosen one and on one that comes off
    Picture Locked;             // in place of a card's picture
    std::vector<CellColors> Difficulties = {{}};  // what isn't listed looks as the last one
    CellColors Selected{-1,
        "um_ev_postcard_next"_color,
        "um_ev_postcard_next_lip"_color,
        "white"_color,
        "um_ev_postcard_next_lip"_color};
    std::vector<CellBackground> Backgrounds;
    bool FadesNeighbours = false;  // cards that aren't in the middle
    PostcardLayoutSettings Layout;

    const CellColors& ColorsOf(std::uint32_t difficulty) const;
};

}  // namespace events::postcard
