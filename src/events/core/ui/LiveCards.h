#pragma once

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"

#include <functional>
#include <vector>

namespace events {

class EventsController;
class LiveEvent;

/// The cards of all live events after a level. A tap opens the event's screen.
class LiveCards final : public banners::IWidgetsProvider {
public:
    LiveCards(EventsController& events, std::function<void(LiveEvent&)> open)
        : _events(events), _open(std::move(open)) {}

    std::vector<banners::WidgetData> GetWidgetsData(gameplay::GameMode mode) override;

private:
    void AddCard(LiveEvent& event, gameplay::GameMode mode, std::vector<banners::WidgetData>& cards) const;

    EventsController& _events;
    std::function<void(LiveEvent&)> _open;
};

}  // namespace events
