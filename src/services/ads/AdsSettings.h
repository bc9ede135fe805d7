#pragma once

#include "engine/data/Fields.h"

namespace services {

struct AdsSettings {
    static void Fields(AdsSettings& self, engine::Visitor& visit) { visit("turnScreen", self.TurnScreen); }

    bool TurnScreen = false;  // whether full-screen ads may turn a screen that the game holds upright
};

}  // namespace services
