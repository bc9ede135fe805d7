#pragma once

#include "core/runtime/Deadline.h"
#include "engine/base/Event.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/life/EventType.h"
#include "events/core/life/Onboarding.h"
#include "events/core/life/StartConditions.h"

#include <memory>
#include <optional>
#include <string>

namespace events {

class EventList;
struct EventsAdapter;

/// The stages of an event, each with what the event waits for. An event never goes back to an earlier stage.
enum class Stage {
    Waiting,    // the event waits for its start conditions: won levels, a date
    Coming,     // the event waits for its first packages
    Announced,  // the event waits for its other packages; its banner may be shown
    Open,       // the event waits until the player has won it, or its time is over
    Over,       // the event waits until the player has read how it ended
    Staying,    // the event is won and the player was told; its banner stays until the time is over
    Leaving,    // the event waits until its banner has disappeared
    Gone,
};

/// What a popup of an event is about.
enum class PopupTopic { Promo, Won, Over };

/// One event, from its offer to its end. `StageNow` finds the event's stage, `Step` does what the stage
/// needs. Banner, popups, cards and screens read the event, and call it when the player has seen something.
class LiveEvent final : public engine::Tracked {
public:
    /// `list` makes the event, owns its record, and deletes the event when it has ended.
    LiveEvent(EventList& list, EventRecord& record, MasterConfigEvent offer);

    /// Begins to download the event's packages and to wait for its start conditions. The event may end within
    /// this call. `isNew`: no earlier run of the game knew the event.
    void Start(bool isNew);
    void Update(const MasterConfigEvent& offer);
    /// Begins the event as if all its start conditions were met, for developers.
    void BeginAtOnce();
    /// Finds the event's stage again. Must be called after each change that the stage depends on.
    void Step();
    /// Ends the event for good, whatever the player does, without a report. A second call does nothing.
    void Remove();

    // ---- What the event is
    std::uint32_t Id() const { return _record.EventId; }
    const EventTypeInfo& Info() const { return _kind; }
    const EventRecord& Record() const { return _record; }
    const AnalyticsEventMeta& Meta() const { return _meta; }
    const MasterConfigEvent& Offer() const { return _offer; }
    std::uint8_t Segment() const { return _record.Segment; }
    /// The settings of all events. `Settings` returns those of this kind.
    const EventsSettings& AllSettings() const;
    const EventKindSettings& Settings() const { return AllSettings().Of(Info().Name); }
    /// What the game knows of the player.
    const EventsAdapter& Game() const;

    // ---- The event's state
    events::Stage Stage() const { return _stage; }
    GeneralState State() const { return _record.GeneralState; }
    events::FinishReason FinishReason() const { return _record.FinishReason; }
    std::uint32_t StartDate() const { return _record.StartDate; }
    engine::Date End() const;  // on the player's clock, for a core::Deadline
    /// Whether the event's time was already over when its conditions were met, so that nobody could play it.
    bool BeganTooLate() const { return _isTooLate; }
    /// Whether the event is won, and its banner stays until the time is over.
    bool StaysForNow() const;
    bool CanShowBanner() const;
    /// Whether all packages are in use, so that screen, popups and cards may open.
    bool CanShowFullUi() const { return _stage >= Stage::Open && _stage < Stage::Gone; }
    /// Whether a tap may open the event's screen.
    bool CanOpenScreen() const;
    /// What is missing until the event opens. None: it isn't locked.
    std::optional<Lock> Locked() const;
    /// One of the conditions that a locked event still waits for, see StartConditions.
    ConditionCount GetConditionCount(std::uint32_t index) const { return _gate.GetConditionCount(index); }
    /// Opens a locked event soon if the game's own conditions are met now.
    void OnConditionCountChanged() { _gate.CheckSoon(); }
    bool Has(EventFlag flag) const { return _record.HasFlag(flag); }
    /// Sets this flag in the event's record, and saves the record.
    void Note(EventFlag flag);
    engine::Event<> Changed;  // the event's stage, offer, packages or progress has changed

    // ---- The event's parts
    EventProgress& Progress() const { return *_progress; }
    EventPackages& Packages() const { return *_packages; }
    const EventContent& Content() const { return _packages->Content(); }
    Onboarding& FirstSteps() { return _firstSteps; }

    // ---- What the player has seen, so that nothing is shown twice
    void BannerCame();  // the banner is in the menu, but perhaps not in view
    void BannerShown(std::string_view bannerType);
    void BannerCovered() { _bannerInSight.reset(); }
    /// Must be called when the banner has disappeared, or when there was no menu in which it could do so.
    void BannerHidden();
    void ScreenOpened();
    void ScreenClosed();
    bool IsScreenOpen() const { return _isScreenOpen; }
    /// The popup that the menu should show next.
    std::optional<PopupTopic> WaitingPopup() const;
    void PopupShown(PopupTopic popup);
    void PopupClosed(PopupTopic popup);
    /// Whether the player is reading how the event ended.
    bool IsEndOpen() const { return _isEndOpen; }
    /// Whether this is the first visit to any event of this kind, so that the tutorial opens by itself. Once
    /// the screen has opened, the tutorial counts as shown, even if it can't be opened.
    bool IsFirstVisit() const;

    // ---- The event's levels
    void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec);
    /// Whether levels that aren't the event's own may count for it.
    bool IsCounting() const;
    /// Uses the balance for the game's new variant.
    void OnActiveVariantsChanged();

private:
    events::Stage StageNow() const;
    std::optional<events::FinishReason> NewEnd() const;
    bool EndsUntold() const;
    bool WasOpen() const;
    bool IsForgotten() const;
    void Enter(events::Stage stage);
    void SetFinished(events::FinishReason reason);
    void Expire();
    void Leave();
    void AskForPopup();

    void WaitForConditions();
    void OnConditionsMet();
    std::uint32_t FirstMoment() const;
    bool BeganFarAhead() const;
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

    // The stage isn't stored: each start of the game finds it anew.
    events::Stage _stage = Stage::Waiting;  // the last stage that `Step` has entered
    StartConditions _conditions, _gate;     // `_gate`: the conditions that open a locked event
    core::Deadline _clock;
    std::string _missing;  // the text of the last report about what the event waits for
    bool _hasBalance = false;
    bool _isTooLate = false;
    std::optional<std::string> _bannerInSight;  // the type of the banner on the screen; none: no banner
    bool _isBannerReported = false;             // analytics know in this session that the banner was shown
    bool _isScreenOpen = false;
    bool _isEndOpen = false;
};

}  // namespace events
