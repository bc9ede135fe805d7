#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/scene/Node.h"

namespace tournaments {

/// Shows how many places the player has risen or fallen, with an arrow up or down. Hidden if the place is the
/// same.
class RiseMark final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(int places);

private:
    struct Side {
        void Fields(engine::Visitor& visit);

        engine::Ref<engine::Node> Mark;
        engine::Ref<core::LocalizedSdfTextField> Places;
    };
    Side _up, _down;
};

}  // namespace tournaments
