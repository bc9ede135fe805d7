#include "events/postcard/cards/PostcardState.h"

namespace events::postcard {

void PostcardState::SortCards() {
    bool isOneOpen = false;
    for (std::size_t i = 0; i < Cards.size(); ++i) {
        CardState& card = Cards[i];
        const bool isLater = i != Current && (isOneOpen || i < Current);
        card.State = !card.FirstOpen() ? StageState::Complete
                     : isLater         ? StageState::Locked
                                       : StageState::Playing;
        isOneOpen |= card.State == StageState::Playing;
    }
}

}  // namespace events::postcard
