#pragma once

#include "engine/data/Fields.h"
#include "engine/tween/Tween.h"
#include "events/postcard/cards/StageAnimation.h"

#include <string>
#include <vector>

namespace events::postcard {

/// Moves parts of a full card's picture:
///
///   <CardAnimation><moves><item part="waves" by="24 0" seconds="3"/></moves></CardAnimation>
class CardAnimation final : public StageAnimation {
public:
    void Fields(engine::Visitor& visit);

    void SetIsRunning(bool isRunning) override;

private:
    struct Movement {
        void Fields(engine::Visitor& visit);

        std::string Part;  // the name of the node that moves, below this one
        engine::Vec2 By;
        float Turn = 0;     // degrees by which the part turns
        float Seconds = 2;  // how long the movement in one direction takes
    };
    void Begin();

    std::vector<Movement> _moves;
    std::vector<engine::Tween> _swings;
};

}  // namespace events::postcard
