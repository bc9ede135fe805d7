#pragma once

#include "engine/base/Date.h"
#include "engine/base/Event.h"
#include "events/core/life/EventType.h"
#include "events/core/life/Onboarding.h"

#include <memory>
#include <optional>

namespace events {

class EventList;

/// What an event wants to tell in a popup. Reward and avatar come on its own screen, the rest in the menu.
enum class PopupTopic { Promo, Won, Over, Reward, AvatarPromo };

/// One event, from its offer to its end:
///
///     waiting --conditions--> active --all won, or time over--> finished --told, or two days--> gone
///
/// Banner, popups, cards and screens read it and tell what the player has seen; nobody else changes its
/// state.
class LiveEvent final : public engine::Tracked {
public:
    /// The list makes it, keeps the record, and lets it go when it has ended.
    LiveEvent(EventList& list, EventRecord& record, MasterConfigEvent offer);
    ~LiveEvent() override;

    /// Conditions, downloads and timers start. It may end within this call.
    void Start();
    void Update(const MasterConfigEvent& offer);
    void OnSession();  // began anew
    /// As if all its conditions were met, for a look at it.
    void BeginAtOnce();
    /// For good, whatever the player does. A second end does nothing.
    void Remove();

    // ---- Who it is
    std::uint32_t Id() const { return _record.EventId; }
    EventType& Kind() const { return _kind; }
    const EventTypeInfo& Info() const { return _kind.Info(); }
    const EventRecord& Record() const { return _record; }
    const AnalyticsEventMeta& Meta() const { return _meta; }
    const MasterConfigEvent& Offer() const { return _offer; }
    std::uint8_t Segment() const { return _record.Segment; }

    // ---- How it stands
    GeneralState State() const { return _record.GeneralState; }
    events::FinishReason FinishReason() const { return _record.FinishReason; }
    std::uint32_t StartDate() const { return _record.StartDate; }
    engine::Date End() const;  // on the player's clock, as a core::Deadline takes it
    /// Its conditions were met when its time was over: nobody could play it.
    bool BeganTooLate() const;
    bool CanShowBanner() const;
    /// All its packages are in use: screen, popups and cards may open.
    bool CanShowFullUi() const;
    /// Whether a tap may lead to its screen at all.
    bool CanOpenScreen() const;
    bool IsScreenOpen() const;
    /// An event that is shown before it opens: so many of its conditions are met. None: it isn't locked.
    struct Lock {
        int Met = 0, Needed = 0;
    };
    std::optional<Lock> Locked() const;
    bool Has(EventFlag flag) const { return _record.HasFlag(flag); }
    /// Saves it, too.
    void Note(EventFlag flag);
    engine::Event<> Changed;  // any of it

    // ---- What belongs to it
    EventProgress& Progress() const { return *_progress; }
    EventPackages& Packages() const { return *_packages; }
    const EventContent& Content() const { return _packages->Content(); }
    Onboarding& FirstSteps() { return _firstSteps; }

    /// The catalog's id for an award or avatar of its balance; 0: it is not offered.
    std::uint32_t AwardOf(std::uint32_t value) const;
    std::uint32_t AvatarOf(std::uint32_t value) const;
    /// Gives them within the present `core::Deed`, and reports it.
    void Claim(std::optional<std::uint32_t> award,
        const std::vector<EventsReward>& rewards,
        std::optional<std::uint32_t> avatar = {});

    /// From its screen. Who it is gets filled in.
    void PlayLevel(EventPlayRequest request);
    void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec);
    /// Levels of the game count for it, if it counts those.
    bool IsCounting() const;

    // ---- What the player has seen
    void BannerShown(std::string_view bannerType);
    void BannerCovered();
    /// Its leaving has been seen, or there was no menu to see it in.
    void BannerHidden();
    void ScreenOpened();
    /// Nobody has seen the tutorial of this kind yet: it comes by itself, once. From then on it counts as
    /// shown, whether it could be opened or not.
    bool TakeFirstVisit();
    void ScreenClosed();
    /// In the menu.
    std::optional<PopupTopic> WaitingPopup() const;
    void PopupShown(PopupTopic popup);
    void PopupClosed(PopupTopic popup);

private:
    struct Life;

    // ---- Waiting
    void WaitForConditions();
    void OnConditionsMet();
    void LockUntilOpened();
    // ---- Running
    void GoOn(bool isAtStart);
    void OnPackageReady(EventPackageType type);
    bool UseBalance();
    void Launch();
    void ShowFully();
    // ---- Ending
    void Finish(events::FinishReason reason);
    void SetFinished(events::FinishReason reason);
    void GoOnFinished();
    bool StaysForNow() const;
    void Depart();
    void Terminate();

    void Save();
    std::uint8_t ChooseSegment();

    EventList& _list;
    EventType& _kind;
    EventRecord& _record;
    MasterConfigEvent _offer;
    AnalyticsEventMeta _meta;
    std::unique_ptr<EventPackages> _packages;
    std::unique_ptr<EventProgress> _progress;
    Onboarding _firstSteps;
    std::unique_ptr<Life> _life;
};

}  // namespace events
