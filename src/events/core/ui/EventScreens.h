#pragma once

#include "core/container/VInitializeBase.h"
#include "events/core/api/EventsController.h"
#include "events/core/ui/LiveBanner.h"
#include "events/core/ui/LiveCards.h"
#include "events/core/ui/ScreenOpener.h"

#include <map>
#include <memory>
#include <optional>

namespace events {

/// All that players see of live events outside their own screens. It draws what the events are, and tells
/// them what was seen.
class EventScreens final : public core::VInitializeBase, public IEventScreens {
public:
    using Dependencies = core::DependsOn<EventsController>;

    ~EventScreens() override;

    bool OpenScreen(LiveEvent& event, const ScreenRequest& request) override;
    void Close(LiveEvent& event) override;
    void ClosePopUp(LiveEvent& event) override;
    void RequestPopUp() override { _popUpRequested.Raise(); }

private:
    void OnInitialize() override;
    void UpdateBanners();
    void Tap(LiveEvent& event);
    void OpenFromCard(LiveEvent& event);
    bool TryShowPopUp(std::initializer_list<EventPopUp> sorts);
    bool ShowPopUp(LiveEvent& event, EventPopUp popUp);

    EventsController* _events = nullptr;  // the container owns both, and it longer
    std::optional<ScreenOpener> _opener;
    std::optional<LiveCards> _cards;
    std::map<std::pair<std::uint32_t, std::uint32_t>, std::unique_ptr<LiveBanner>>
        _banners;  // by kind and event
    /// The latest one in the menu; once it is closed, of no event.
    struct OpenPopUp {
        engine::Ref<LiveEvent> Event;
        bool IsInvitation = false;
    } _popUp;
    engine::Event<> _popUpRequested;
    services::Feature _game;  // the last member: it ends before what it hands over
};

}  // namespace events
