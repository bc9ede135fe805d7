#include "events/postcard/cards/PostcardLayout.h"

#include <algorithm>
#include <cmath>

namespace events::postcard {

void PostcardLayoutSettings::Tablet::Fields(engine::Visitor& visit) {
    VISIT(TimerOffset, PaginatorSpace, TopSpace, MiddleSpace, BottomSpace, Card);
}

void PostcardLayoutSettings::Fields(engine::Visitor& visit) {
    VISIT(PhoneTopOffset,
        PhoneCardHeader,
        PhonePaginator,
        PhoneButton,
        PhoneTopSpace,
        PhoneMiddleSpaceMax,
        PhoneBottomSpace,
        PhoneBottomShift,
        PhoneCardXOffset,
        TabletTopOffset,
        TabletTimer,
        TabletCardHeader,
        TabletPaginator,
        TabletButton,
        Upright,
        Turned);
}

PostcardLayout PostcardLayout::Of(
    const PostcardLayoutSettings& s, const engine::Vec2& screen, bool isTablet) {
    PostcardLayout layout;
    if (isTablet) {
        const auto& own = screen.X > screen.Y ? s.Turned : s.Upright;
        const float top = own.TimerOffset + s.TabletTopOffset + s.TabletTimer + s.TabletCardHeader;
        layout.Card = screen.Y * own.Card;
        const float free =
            screen.Y - (top + layout.Card + own.PaginatorSpace + s.TabletPaginator + s.TabletButton);
        const float unit = free / (own.TopSpace + own.MiddleSpace + own.BottomSpace);
        layout.TimerTop = own.TimerOffset + s.TabletTopOffset;
        layout.CardTop = top + own.TopSpace * unit;
        layout.ButtonBottom = own.BottomSpace * unit;
        layout.PaginatorBottom = layout.ButtonBottom + own.MiddleSpace * unit + s.TabletButton;
        return layout;
    }
    layout.Card = screen.X - 2 * s.PhoneCardXOffset;
    const float shift = std::nearbyint(screen.Y * s.PhoneBottomShift);  // rounds halves to the even number
    const float top = s.PhoneTopOffset + s.PhoneCardHeader;
    float free = screen.Y - shift - (top + s.PhonePaginator + s.PhoneButton + layout.Card);
    free -= std::min(free, s.PhoneMiddleSpaceMax);
    const float unit = free / (s.PhoneTopSpace + s.PhoneBottomSpace);
    layout.CardTop = top + s.PhoneTopSpace * unit;
    layout.ButtonBottom = shift;
    layout.PaginatorBottom = shift + s.PhoneBottomSpace * unit + s.PhoneButton;
    return layout;
}

}  // namespace events::postcard
