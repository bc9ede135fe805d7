#pragma once

#include "core/container/Service.h"
#include "events/core/api/EventsController.h"
#include "events/core/ui/LiveBanner.h"
#include "events/core/ui/LiveCards.h"
#include "events/core/ui/ScreenOpener.h"

#include <map>
#include <memory>
#include <optional>

namespace events {

/// Shows the banners, cards and popups of live events, and tells the events what the player has seen.
class EventScreens final : public core::Service<EventsController>, public IEventScreens {
public:
    ~EventScreens() override;

    bool OpenScreen(LiveEvent& event, const ScreenRequest& request) override;
    void Close(LiveEvent& event) override;
    void ClosePopup(LiveEvent& event) override;
    void RequestPopup() override { _popupRequested.Raise(); }

private:
    void Start(EventsController& events) override;
    void UpdateBanners();
    void CorrectOldWords(LiveEvent& event);
    void Tap(LiveEvent& event);
    void OpenFromCard(LiveEvent& event);
    bool TryShowPopup();
    bool ShowPopup(LiveEvent& event, PopupTopic popup);

    EventsController* _events = nullptr;  // the container deletes it later than this object
    ScreenOpener _opener;
    std::optional<LiveCards> _cards;
    std::map<std::pair<std::uint32_t, std::uint32_t>, std::unique_ptr<LiveBanner>> _banners;
    /// The popup that is open in the menu. If `Event` is none, no popup is open.
    struct OpenPopup {
        engine::Ref<LiveEvent> Event;
        bool IsPromo = false;  // a ui::PromoPopup, not a ui::FinishPopup
        bool IsLock = false;   // the popup says when the event will open
    } _popup;
    engine::Event<> _popupRequested;
    services::Feature _game;  // the last member, so that it is removed before the objects that it uses
};

}  // namespace events
