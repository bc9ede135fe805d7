#pragma once

#include "engine/data/Fields.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

#include <string>
#include <vector>

namespace events::postcard {

/// Moves the parts of a finished card's own picture to and fro, as long as the card is in sight. On the root
/// of the template that `screen.xml` names for the card:
///
///   <CardAnimation><moves><item part="waves" by="24 0" seconds="3"/></moves></CardAnimation>
class CardAnimation final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void SetIsRunning(bool isRunning);

private:
    struct Movement {
        void Fields(engine::Visitor& visit);

        std::string Part;  // a node below
        engine::Vec2 By;
        float Turn = 0;     // degrees
        float Seconds = 2;  // one way
    };
    void Begin();

    std::vector<Movement> _moves;
    std::vector<engine::Tween> _swings;
};

}  // namespace events::postcard
