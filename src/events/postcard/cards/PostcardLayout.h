#pragma once

#include "engine/base/Math.h"
#include "engine/data/Fields.h"

namespace events::postcard {

/// Sizes on the screen, in units, and how the room that remains is shared out.
struct PostcardLayoutSettings {
    void Fields(engine::Visitor& visit);

    struct Tablet {
        void Fields(engine::Visitor& visit);

        float TimerOffset, PaginatorSpace;
        float TopSpace = 1, MiddleSpace = 1, BottomSpace = 2;  // shares
        float Card;                                            // of the height
    };

    float PhoneTopOffset = 100, PhoneCardHeader = 36, PhonePaginator = 20, PhoneButton = 50;
    float PhoneTopSpace = 1, PhoneMiddleSpaceMax = 24, PhoneBottomSpace = 1.5f;
    float PhoneBottomShift = 0.05f;  // of the height
    float PhoneCardXOffset = 20;

    float TabletTopOffset = 44, TabletTimer = 48, TabletCardHeader = 36, TabletPaginator = 20,
          TabletButton = 50;
    Tablet Upright{.TimerOffset = 24, .PaginatorSpace = 40, .Card = 0.5f};
    Tablet Turned{.TimerOffset = 16, .PaginatorSpace = 16, .Card = 0.55f};
};

/// Where things stand on a screen of that size. Timer and card are measured from the top to their upper
/// edges, dots and button from the bottom to their lower ones.
struct PostcardLayout {
    float Card = 0;  // its side
    float TimerTop = 0, CardTop = 0;
    float PaginatorBottom = 0, ButtonBottom = 0;

    static PostcardLayout Of(
        const PostcardLayoutSettings& settings, const engine::Vec2& screen, bool isTablet);
};

}  // namespace events::postcard
