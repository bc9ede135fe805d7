#include "events/core/life/LiveEvent.h"

#include "awards/server/AwardPictures.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "events/core/life/EventList.h"
#include "events/core/life/EventTime.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/reports/PlayReports.h"
#include "events/core/reports/StateReports.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/avatars/PlayerAvatars.h"

#include <algorithm>
#include <utility>

namespace events {

namespace {

constexpr std::int64_t untilTermination = 2 * 24 * 3600;  // seconds after its end

template <class T>
std::uint32_t IdOf(const std::vector<T>& offered, std::uint32_t T::*id, std::uint32_t value) {
    const auto found = std::ranges::find(offered, value, &T::Value);
    return found == offered.end() ? 0 : (*found).*id;
}

bool IsImpossible(const MasterConfigEvent& offer) {
    return offer.Meta.StartConditions.contains(
        static_cast<std::uint32_t>(EventConditionType::ImpossibleToLaunch));
}

/// Its awards are seen on their shelf without a network, too.
void FetchAwards(const MasterConfigEvent& offer) {
    auto* pictures = core::ProjectContext::TryGetInstance<awards::AwardPictures>();
    if (!pictures) return;
    for (const MasterConfigEventAward& award : offer.Awards) pictures->Cache(award.AwardId);
}

}  // namespace

/// What isn't stored: each start of the game finds it out anew.
struct LiveEvent::Life {
    explicit Life(EventsHost& host) : Start(host), Gate(host) {}

    StartConditions Start;
    StartConditions Gate;  // of an event that is seen before it opens
    core::Deadline End, Termination;

    bool HasBalance = false;
    bool IsLaunched = false;   // its banner may come
    bool IsFullyHere = false;  // all packages are in use
    bool IsDeparting = false;  // everything is told, and its banner leaves
    bool IsOver = false;
    bool IsTooLate = false;  // its conditions were met after its end
    bool IsScreenOpen = false;
    bool IsBannerReported = false;             // in this session
    std::optional<std::string> BannerInSight;  // its type; none: it can't be seen now
};

LiveEvent::LiveEvent(EventList& list, EventRecord& record, MasterConfigEvent offer)
    : _list(list), _kind(list.Kind()), _record(record),
      _offer(std::move(offer)), _meta{_offer.Meta.AnalyticsId,
                                    _offer.Meta.EventId,
                                    std::string(Info().Name),
                                    std::string(Info().Version),
                                    record.Segment},
      _packages(
          list.Host().OpenPackages(Info(), _meta, _record.PackagesData, _offer.Packages, [this] { Save(); })),
      _progress(_kind.MakeProgress(*this, list.Host().Storage)),
      _firstSteps(
          _meta,
          [this] { return _progress->Onboarding(); },
          [this](std::uint32_t steps) { _progress->SetOnboarding(steps); }),
      _life(std::make_unique<Life>(list.Host())) {
    _meta.Additions = _progress->Additions();
}

LiveEvent::~LiveEvent() = default;

void LiveEvent::Save() {
    _list.Save();
}

// ---- Waiting

void LiveEvent::Start() {
    _record.Duration = _offer.Meta.DurationSec;
    Save();
    _packages->Ready.Add(*this, &LiveEvent::OnPackageReady);
    _packages->Downloaded.Add(*this, [this](EventPackageType) {
        if (!_packages->IsReady()) ReportState(*this, EventState::wait);
    });
    _packages->Start();
    FetchAwards(_offer);
    switch (State()) {
    case GeneralState::Active: {
        const bool isAsleep = Has(EventFlag::ConditionsPassedFromSync) && IsImpossible(_offer);
        return isAsleep ? void() : GoOn(true);
    }
    case GeneralState::Finished:
        return GoOnFinished();
    default:
        _record.GeneralState = GeneralState::Idle;
        if (!Has(EventFlag::ConditionsPassed)) ReportState(*this, EventState::wait);
        return WaitForConditions();
    }
}

void LiveEvent::WaitForConditions() {
    auto conditions = _offer.Meta.StartConditions;
    std::erase_if(conditions, [](const auto& each) { return !StartConditions::IsKnown(each.first); });
    _life->Start.Start(std::move(conditions), std::nullopt, [this] { OnConditionsMet(); });
}

void LiveEvent::OnConditionsMet() {
    const bool wereMetBefore = Has(EventFlag::ConditionsPassed);
    if (!wereMetBefore) {
        _record.SetFlag(EventFlag::ConditionsPassed);
        _record.StartDate = StartConditions::StartDate(_offer.Meta.StartConditions).value_or(Now());
        _life->IsTooLate = Now() >= _record.FinishDate();
        Save();
    }
    GoOn(wereMetBefore);
}

/// Until then it is only looked at.
void LiveEvent::LockUntilOpened() {
    const auto gate = GradualLaunchConfig::Read(_offer.SpecificConfigData);
    if (!gate) return _life->Gate.Stop();
    _life->Gate.Start(gate->Conditions, std::max(gate->Count, 1u), [this] {
        Changed.Raise();
        if (auto* screens = _list.Host().Screens) screens->RequestPopup();
    });
}

void LiveEvent::Update(const MasterConfigEvent& offer) {
    if (_life->IsOver || State() == GeneralState::Finished || offer.IsSameAs(_offer)) return;
    _offer = offer;
    const bool takesDuration = State() == GeneralState::Idle || Info().TakesNewDuration;
    if (takesDuration && _record.Duration != offer.Meta.DurationSec) {
        _record.Duration = offer.Meta.DurationSec;
        Save();
    }
    _packages->Offer(offer.Packages);
    FetchAwards(offer);
    if (_life->Start.IsWaiting()) {
        WaitForConditions();
    } else if (Has(EventFlag::ConditionsPassedFromSync) ? !IsImpossible(offer) : takesDuration) {
        GoOn(false);
    }
    Changed.Raise();
}

void LiveEvent::BeginAtOnce() {
    if (_life->Start.IsWaiting()) {
        _life->Start.Stop();
        OnConditionsMet();
    }
    _life->Gate.Stop();
}

void LiveEvent::OnSession() {
    _life->IsBannerReported = false;
    if (const auto type = _life->BannerInSight) BannerShown(*type);
}

// ---- Running

void LiveEvent::GoOn(bool isAtStart) {
    _record.SetFlag(EventFlag::ConditionsPassedFromSync, false);
    const std::int64_t end = _record.FinishDate();
    if (Now() > end + untilTermination) return Terminate();
    _life->Termination.Start(core::FromLocalSeconds(end + untilTermination), [this] { Terminate(); });
    if (Now() < end) {
        if (!isAtStart && State() == GeneralState::Idle) ReportState(*this, EventState::wait);
        _life->End.Start(End(), [this] { Finish(events::FinishReason::Timeout); });
    } else {
        SetFinished(events::FinishReason::Timeout);
        const bool isSeen = Has(EventFlag::BannerShown) || Has(EventFlag::ProgressCardShown);
        if (!isSeen || (isAtStart && !_packages->IsDownloaded())) return Remove();
    }
    LockUntilOpened();
    _packages->Open();
    if (Info().Launch == LaunchesWith::Nothing) Launch();
}

void LiveEvent::OnPackageReady(EventPackageType type) {
    if (_life->IsOver || (type == EventPackageType::Levels && !UseBalance())) return;
    Launch();
}

bool LiveEvent::UseBalance() {
    const core::Deed all(_list.Host().Storage);  // another balance may give something
    const auto used = _progress->Use(*_packages->Levels(), ChooseSegment());
    _life->HasBalance = used.has_value();
    _meta.Additions = _progress->Additions();
    if (!used) {
        _packages->ReDownload(EventPackageType::Levels, {});
        return false;
    }
    if (*used != _record.Segment) {
        _meta.Segment = _record.Segment = *used;
        Save();
    }
    _list.LevelsValidated.Raise(*this);
    return !_life->IsOver;
}

/// A player keeps the segment in which the event began.
std::uint8_t LiveEvent::ChooseSegment() {
    if (!Has(EventFlag::SegmentSelected)) {
        _record.Segment = static_cast<std::uint8_t>(_list.Host().Settings.Of(Info().Name).Segment);
        _meta.Segment = _record.Segment;
        Note(EventFlag::SegmentSelected);
    }
    return _record.Segment;
}

/// Step by step, as its packages come.
void LiveEvent::Launch() {
    if (_life->IsOver) return;
    const bool isHere = _packages->IsReady() && _life->HasBalance;
    const bool mayBegin =
        isHere || Info().Launch == LaunchesWith::Nothing ||
        (Info().Launch == LaunchesWith::Banner && _packages->IsReady(EventPackageType::Banner));
    if (mayBegin && !std::exchange(_life->IsLaunched, true)) {
        if (State() == GeneralState::Idle) {
            if (!Info().IsReportedAsSeen) {
                _meta.Send("lo_start");
            }
            _record.GeneralState = GeneralState::Active;
            Save();
        }
        _list.Launched.Raise(*this);
    }
    if (isHere && !std::exchange(_life->IsFullyHere, true)) return ShowFully();
    if (!isHere) ReportState(*this, EventState::wait);
    Changed.Raise();
}

void LiveEvent::ShowFully() {
    const bool isWon = _record.FinishReason == events::FinishReason::Complete;
    ReportState(*this,
        State() == GeneralState::Active ? EventState::active
        : isWon                         ? EventState::completed
                                        : Info().TimeOver);
    _progress->Completed.Add(*this, [this] { Finish(events::FinishReason::Complete); });
    if (State() == GeneralState::Active && _progress->Position().IsComplete) {
        return Finish(events::FinishReason::Complete);
    }
    // The game was closed after the player had been told. Only the balance says whether it stays.
    if (State() == GeneralState::Finished && Has(EventFlag::FinishPopupShown) && !StaysForNow()) {
        return Remove();
    }
    Changed.Raise();
    if (auto* screens = _list.Host().Screens) screens->RequestPopup();
}

// ---- Ending

/// All is won, or the time is over. Who wins the last level after that has won all the same.
void LiveEvent::Finish(events::FinishReason reason) {
    if (_life->IsOver) return;
    const bool isWonLate =
        reason == events::FinishReason::Complete && _record.FinishReason == events::FinishReason::Timeout;
    if (State() != GeneralState::Finished || isWonLate) SetFinished(reason);
    if (!StaysForNow()) _life->End.Stop();
    if (Now() > _record.FinishDate() + untilTermination) return Terminate();

    const bool isWon = _record.FinishReason == events::FinishReason::Complete;
    const bool isSeen = isWon || Has(EventFlag::BannerShown) || Has(EventFlag::ScreenShown) ||
                        Has(EventFlag::ProgressCardShown);
    if (!isSeen || !CanShowFullUi()) return Remove();
    if (Has(EventFlag::FinishPopupShown) && !StaysForNow()) return Depart();
    Changed.Raise();
    if (auto* screens = _list.Host().Screens) screens->RequestPopup();
}

void LiveEvent::SetFinished(events::FinishReason reason) {
    _record.GeneralState = GeneralState::Finished;
    _record.FinishReason = reason;
    Save();
    if (auto* screens = _list.Host().Screens) screens->ClosePopup(*this);
    if (!Info().IsReportedAsSeen) ReportFinish(*this);
    ReportState(*this, reason == events::FinishReason::Complete ? EventState::completed : Info().TimeOver);
}

void LiveEvent::GoOnFinished() {
    const std::int64_t end = _record.FinishDate();
    if (Now() > end + untilTermination) return Terminate();
    _life->Termination.Start(core::FromLocalSeconds(end + untilTermination), [this] { Terminate(); });
    const bool isTold = Has(EventFlag::FinishPopupShown) && Now() >= end;
    if (isTold || !_packages->IsDownloaded()) return Remove();
    if (Now() < end) _life->End.Start(End(), [this] { Finish(events::FinishReason::Timeout); });
    _packages->Open();
}

/// Won, and its banner is to be seen until the time is over.
bool LiveEvent::StaysForNow() const {
    return _record.FinishReason == events::FinishReason::Complete && _progress->StaysWhenWon() &&
           Now() < _record.FinishDate();
}

/// Its banner leaves; then it ends.
void LiveEvent::Depart() {
    _life->IsDeparting = true;
    if (!_list.Host().Screens) return Remove();
    Changed.Raise();
}

/// Two days after its end nobody needs to be told any more.
void LiveEvent::Terminate() {
    if (_life->IsOver) return;
    _record.SetFlag(EventFlag::Terminated);
    ReportState(*this, EventState::terminated);
    if (State() != GeneralState::Finished) SetFinished(events::FinishReason::Timeout);
    if (auto* screens = _list.Host().Screens) screens->ClosePopup(*this);
    Remove();
}

void LiveEvent::Remove() {
    if (std::exchange(_life->IsOver, true)) return;
    const bool isWithdrawn = _record.MarkedFinishedDate != 0;
    if (Info().IsReportedAsSeen && !isWithdrawn) ReportFinish(*this);
    _life->Start.Stop();
    _life->Gate.Stop();
    _life->End.Stop();
    _life->Termination.Stop();
    _progress->Completed.RemoveAll(*this);

    const core::Deed all(_list.Host().Storage);
    if (auto* screens = _list.Host().Screens) screens->Close(*this);
    _packages->Remove();
    _progress->OnEnd();
    _list.End(*this);
}

// ---- How it stands

engine::Date LiveEvent::End() const {
    return core::FromLocalSeconds(_record.FinishDate());
}

bool LiveEvent::CanShowBanner() const {
    if (_life->IsOver || _life->IsDeparting || !_life->IsLaunched) return false;
    if (Info().Launch != LaunchesWith::Nothing) return true;
    return _life->HasBalance && _packages->IsReady(EventPackageType::Banner) &&
           (_life->IsFullyHere || Has(EventFlag::BannerShown));
}

bool LiveEvent::CanShowFullUi() const {
    return _life->IsFullyHere && !_life->IsOver;
}

bool LiveEvent::CanOpenScreen() const {
    if (_life->IsOver || !Has(EventFlag::ConditionsPassed) || Locked()) return false;
    return StaysForNow() || !(Has(EventFlag::FinishPopupShown) || Has(EventFlag::BannerShownAfterFinish));
}

bool LiveEvent::BeganTooLate() const {
    return _life->IsTooLate;
}

bool LiveEvent::IsScreenOpen() const {
    return _life->IsScreenOpen;
}

std::optional<LiveEvent::Lock> LiveEvent::Locked() const {
    const StartConditions& gate = _life->Gate;
    if (!gate.IsWaiting()) return std::nullopt;
    return Lock{static_cast<int>(gate.Met()), static_cast<int>(gate.Needed())};
}

void LiveEvent::Note(EventFlag flag) {
    if (Has(flag)) return;
    _record.SetFlag(flag);
    Save();
}

// ---- What it gives

std::uint32_t LiveEvent::AwardOf(std::uint32_t value) const {
    return IdOf(_offer.Awards, &MasterConfigEventAward::AwardId, value);
}

std::uint32_t LiveEvent::AvatarOf(std::uint32_t value) const {
    return IdOf(_offer.Avatars, &MasterConfigEventAvatar::AvatarId, value);
}

void LiveEvent::Claim(std::optional<std::uint32_t> award,
    const std::vector<EventsReward>& rewards,
    std::optional<std::uint32_t> avatar) {
    using core::ProjectContext;
    const core::Deed all(_list.Host().Storage);
    if (auto* awards = ProjectContext::GetInstance<awards::AwardsManager>(); awards && award) {
        awards->Claim(*award, awards::AwardType::Event);
    }
    if (auto* avatars = ProjectContext::GetInstance<services::PlayerAvatars>(); avatars && avatar) {
        avatars->Claim(*avatar, _meta.AnalyticsId);
    }
    auto& profile = _list.Host().Profile;
    for (const EventsReward& reward : rewards) {
        if (reward.RewardType == EventsRewardType::Hints) {
            profile.SetHintsCount(profile.HintsCount() + reward.Amount);
        }
    }
    ReportClaim(_meta, SecondsSince(_record.StartDate), award, rewards, avatar);
}

// ---- Its levels

void LiveEvent::PlayLevel(EventPlayRequest request) {
    if (_life->IsOver) return;
    request.EventType = Info().Id;
    request.EventId = Id();
    request.EventAnalyticsId = _meta.AnalyticsId;
    request.Segment = _record.Segment;
    _list.Host().Levels.RequestLevelStart(request);
}

void LiveEvent::OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) {
    const std::uint32_t stage = _progress->StageInReports(moment);
    platform::EventParams more;
    const std::string place = _progress->LevelPlace(request);
    if (!place.empty() && moment != LevelMoment::Lost) more.emplace_back("loc", place);
    ReportLevel(_meta, moment, request, stage, timeSec, more);
    if (moment == LevelMoment::Started) _firstSteps.LevelStarted();
    if (moment == LevelMoment::Won) _firstSteps.LevelFinished();
    _progress->OnLevel(moment, request, timeSec);
    if (moment != LevelMoment::Moved) Changed.Raise();
}

bool LiveEvent::IsCounting() const {
    return !_life->IsOver && _life->HasBalance && State() != GeneralState::Idle && !Locked();
}

// ---- What the player has seen

void LiveEvent::BannerShown(std::string_view bannerType) {
    if (_life->IsOver) return;
    if (!Has(EventFlag::BannerShown)) {
        _record.SetFlag(EventFlag::BannerShownWithReadyResources);
        Note(EventFlag::BannerShown);
        if (Info().IsReportedAsSeen) {
            _meta.Send("lo_start");
        }
    }
    if (State() == GeneralState::Finished && !StaysForNow()) Note(EventFlag::BannerShownAfterFinish);
    _life->BannerInSight = std::string(bannerType);
    if (!std::exchange(_life->IsBannerReported, true)) {
        _meta.Send("lo_show_banner", {CanShowFullUi() ? "ready" : "loading", bannerType});
    }
}

void LiveEvent::BannerCovered() {
    _life->BannerInSight.reset();
}

void LiveEvent::BannerHidden() {
    if (_life->IsOver) return;
    Note(EventFlag::BannerDisappearShown);
    Remove();
}

void LiveEvent::ScreenOpened() {
    _life->IsScreenOpen = true;
    Note(EventFlag::ScreenShown);
    _firstSteps.OpenEventScreen();
}

bool LiveEvent::TakeFirstVisit() {
    return _list.TakeFirstVisit();
}

void LiveEvent::ScreenClosed() {
    _life->IsScreenOpen = false;
}

std::optional<PopupTopic> LiveEvent::WaitingPopup() const {
    if (!CanShowFullUi()) return std::nullopt;
    if (State() == GeneralState::Finished) {
        if (Has(EventFlag::FinishPopupShown)) return std::nullopt;
        return _record.FinishReason == events::FinishReason::Complete ? PopupTopic::Won : PopupTopic::Over;
    }
    const bool isKnown = Has(EventFlag::PromoPopupShown) || Has(EventFlag::ScreenShown) || Locked();
    return isKnown ? std::nullopt : std::optional(PopupTopic::Promo);
}

void LiveEvent::PopupShown(PopupTopic popup) {
    switch (popup) {
    case PopupTopic::Promo:
        return Note(EventFlag::PromoPopupShown);
    case PopupTopic::AvatarPromo:
        return Note(EventFlag::AvatarPromotionShown);
    case PopupTopic::Won:
    case PopupTopic::Over:
        _record.SetFlag(EventFlag::FinishPopupShown);
        return StaysForNow() ? Save() : _list.Leave(_record);
    case PopupTopic::Reward:
        return;
    }
}

void LiveEvent::PopupClosed(PopupTopic popup) {
    const bool wasLast = popup == PopupTopic::Won || popup == PopupTopic::Over;
    if (wasLast && !_life->IsOver && !StaysForNow()) Depart();
}

}  // namespace events
