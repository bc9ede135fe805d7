#pragma once

#include "core/runtime/Deadline.h"
#include "engine/base/Event.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/life/EventType.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/life/Onboarding.h"
#include "events/core/life/StartConditions.h"

#include <memory>
#include <optional>
#include <string>

namespace events {

class EventList;

/// Where an event stands, and what it waits for there. It never goes back.
enum class Stage {
    Waiting,    // for what its offer asks: won levels, a date
    Coming,     // for its packages
    Announced,  // for the rest of them: its banner may be seen
    Open,       // for the player to win it, or for the end of its time
    Over,       // for the player to read how it ended
    Staying,    // for the end of its time: it is won and told, and its banner stays until then
    Leaving,    // for its banner to leave
    Gone,
};

/// What an event wants to tell in a popup.
enum class PopupTopic { Promo, Won, Over };

/// One event, from its offer to its end. `StageNow` tells where it stands, `Step` does what that asks for.
/// Banner, popups, cards and screens read it and tell it what the player has seen.
class LiveEvent final : public engine::Tracked {
public:
    /// The list makes it, keeps the record, and lets it go when it has ended.
    LiveEvent(EventList& list, EventRecord& record, MasterConfigEvent offer);

    /// Conditions, downloads and timers start. It may end within this call.
    void Start();
    void Update(const MasterConfigEvent& offer);
    /// As if all its conditions were met, for a look at it.
    void BeginAtOnce();
    /// After each change of what its stage depends on.
    void Step();
    /// Ends the event for good, whatever the player does. The log isn't told. A second call does nothing.
    void Remove();

    // ---- Who it is
    std::uint32_t Id() const { return _record.EventId; }
    const EventTypeInfo& Info() const { return _kind; }
    const EventRecord& Record() const { return _record; }
    const AnalyticsEventMeta& Meta() const { return _meta; }
    const MasterConfigEvent& Offer() const { return _offer; }
    std::uint8_t Segment() const { return _record.Segment; }
    /// Of all events, and of its kind.
    const EventsSettings& AllSettings() const;
    const EventKindSettings& Settings() const { return AllSettings().Of(Info().Name); }

    // ---- How it stands
    events::Stage Stage() const { return _stage; }
    GeneralState State() const { return _record.GeneralState; }
    events::FinishReason FinishReason() const { return _record.FinishReason; }
    std::uint32_t StartDate() const { return _record.StartDate; }
    engine::Date End() const;  // on the player's clock, as a core::Deadline takes it
    /// Its conditions were met when its time was over: nobody could play it.
    bool BeganTooLate() const { return _isTooLate; }
    /// Won, and its banner is to be seen until the time is over.
    bool StaysForNow() const;
    bool CanShowBanner() const;
    /// All its packages are in use: screen, popups and cards may open.
    bool CanShowFullUi() const { return _stage >= Stage::Open && _stage < Stage::Gone; }
    /// Whether a tap may lead to its screen at all.
    bool CanOpenScreen() const;
    /// It is shown before it opens. None: it isn't locked.
    std::optional<Lock> Locked() const;
    /// The player has been on its screen.
    bool WasOpened() const { return Has(EventFlag::ScreenShown); }
    bool Has(EventFlag flag) const { return _record.HasFlag(flag); }
    /// Saves it, too.
    void Note(EventFlag flag);
    engine::Event<> Changed;  // any of it

    // ---- What belongs to it
    EventProgress& Progress() const { return *_progress; }
    EventPackages& Packages() const { return *_packages; }
    const EventContent& Content() const { return _packages->Content(); }
    Onboarding& FirstSteps() { return _firstSteps; }

    // ---- What the player has seen of it, so that nothing is told twice
    void BannerShown(std::string_view bannerType);
    void BannerCovered() { _bannerInSight.reset(); }
    /// Its leaving has been seen, or there was no menu to see it in.
    void BannerHidden();
    void ScreenOpened();
    void ScreenClosed();
    bool IsScreenOpen() const { return _isScreenOpen; }
    /// In the menu.
    std::optional<PopupTopic> WaitingPopup() const;
    void PopupShown(PopupTopic popup);
    void PopupClosed(PopupTopic popup);
    /// The player is just reading how it ended.
    bool IsEndOpen() const { return _isEndOpen; }
    /// Nobody has seen the tutorial of this kind yet: it comes by itself, once. From then on it counts as
    /// shown, whether it could be opened or not.
    bool TakeFirstVisit();

    // ---- Its levels
    void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec);
    /// Levels of the game count for it, if it counts those.
    bool IsCounting() const;

private:
    events::Stage StageNow() const;
    std::optional<events::FinishReason> NewEnd() const;
    bool EndsUntold() const;
    bool IsForgotten() const;
    void Enter(events::Stage stage);
    void SetFinished(events::FinishReason reason);
    void Expire();
    void Leave();
    void AskForPopup();

    void WaitForConditions();
    void OnConditionsMet();
    void Run();
    void TellWhatIsMissing();
    void LockUntilOpened();
    void OnPackageReady(EventPackageType type);
    bool UseBalance();
    std::uint8_t ChooseSegment();

    EventList& _list;
    const EventTypeInfo& _kind;
    EventRecord& _record;
    MasterConfigEvent _offer;
    AnalyticsEventMeta _meta;
    std::unique_ptr<EventPackages> _packages;
    std::unique_ptr<EventProgress> _progress;
    Onboarding _firstSteps;

    // Not stored: each start of the game finds it out anew.
    events::Stage _stage = Stage::Waiting;  // the latest for which `Step` has done what it asks
    StartConditions _conditions, _gate;     // of an event that is seen before it opens
    core::Deadline _clock;
    std::string _missing;  // as the log has heard it last
    bool _hasBalance = false;
    bool _isTooLate = false;
    std::optional<std::string> _bannerInSight;  // its type; none: it can't be seen now
    bool _isBannerReported = false;             // in this session
    bool _isScreenOpen = false;
    bool _isEndOpen = false;
};

}  // namespace events
