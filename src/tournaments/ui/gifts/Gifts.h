#pragma once

#include "engine/scene/Component.h"

namespace tournaments {

/// The gifts of a board's rows, on the node above them.
class Gifts final : public engine::Component {
public:
    static void Fields(Gifts& self, engine::Visitor& visit);
};

}  // namespace tournaments
