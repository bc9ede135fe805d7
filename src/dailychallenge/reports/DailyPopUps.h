#pragma once

#include "dailychallenge/reports/DailyEvents.h"
#include "services/popups/IPopUpProvider.h"

#include <deque>

namespace dailychallenge {

/// Says why a day can't be played. On the menu and the win screen it waits for its turn among the popups of
/// all features.
class DailyPopUps final : public services::IPopUpSource {
public:
    void Show(PopupReason why);

    std::unique_ptr<services::IPopUpProvider> CreatePopUpProvider(services::PopUpPlace place) override;

private:
    class Turn;

    Turn* _turn = nullptr;  // of the screen that was shown last; none when it is hidden
    std::deque<PopupReason> _waiting;
};

}  // namespace dailychallenge
