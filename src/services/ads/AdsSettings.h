#pragma once

#include "engine/data/Fields.h"

namespace services {

struct AdsSettings {
    void Fields(engine::Visitor& visit) { VISIT(TurnScreen); }

    bool TurnScreen = false;  // whether full-screen ads may turn a screen that the game holds upright
};

}  // namespace services
