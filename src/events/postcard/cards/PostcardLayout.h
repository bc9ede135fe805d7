#pragma once

#include "engine/base/Math.h"
#include "engine/data/Fields.h"

namespace events::postcard {

/// The sizes of the parts of a postcard event's screen, in units, and how the free space is divided.
struct PostcardLayoutSettings {
    void Fields(engine::Visitor& visit);

    struct Tablet {
        void Fields(engine::Visitor& visit);

        float TimerOffset, PaginatorSpace;
        float TopSpace = 1, MiddleSpace = 1, BottomSpace = 2;  // shares of the free space
        float Card;  // the card's height, as a share of the screen's height
    };

    float PhoneTopOffset = 100, PhoneCardHeader = 36, PhonePaginator = 20, PhoneButton = 50;
    float PhoneTopSpace = 1, PhoneMiddleSpaceMax = 24, PhoneBottomSpace = 1.5f;
    float PhoneBottomShift = 0.05f;  // the space below the button, as a share of the screen's height
    float PhoneCardXOffset = 20;

    float TabletTopOffset = 44, TabletTimer = 48, TabletCardHeader = 36, TabletPaginator = 20,
          TabletButton = 50;
    Tablet Upright{.TimerOffset = 24, .PaginatorSpace = 40, .Card = 0.5f};
    Tablet Turned{.TimerOffset = 16, .PaginatorSpace = 16, .Card = 0.55f};
};

/// The places of the screen's parts. Timer and card are measured from the screen's top to their upper edges;
/// dots and button from the screen's bottom to their lower edges.
struct PostcardLayout {
    float Card = 0;  // the card's width and height
    float TimerTop = 0, CardTop = 0;
    float PaginatorBottom = 0, ButtonBottom = 0;

    static PostcardLayout Of(
        const PostcardLayoutSettings& settings, const engine::Vec2& screen, bool isTablet);
};

}  // namespace events::postcard
