#pragma once

#include "engine/data/Fields.h"

namespace services {

struct AdsSettings {
    void Fields(engine::Visitor& visit) { VISIT(TurnScreen); }

    // Whether a full-screen ad may turn the screen, although the game keeps it upright.
    bool TurnScreen = false;
};

}  // namespace services
