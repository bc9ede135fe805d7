#include "events/core/life/LiveEvent.h"

#include "core/storage/Deed.h"
#include "events/core/life/EventGifts.h"
#include "events/core/life/EventList.h"
#include "events/core/life/EventTime.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/reports/EventReports.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>
#include <utility>

namespace events {

namespace {

bool IsImpossible(const MasterConfigEvent& offer) {
    return offer.Meta.StartConditions.contains(
        static_cast<std::uint32_t>(EventConditionType::ImpossibleToLaunch));
}

}  // namespace

LiveEvent::LiveEvent(EventList& list, EventRecord& record, MasterConfigEvent offer)
    : _list(list), _kind(list.Info()), _record(record),
      _offer(std::move(offer)), _meta{_offer.Meta.AnalyticsId,
                                    _offer.Meta.EventId,
                                    std::string(Info().Name),
                                    std::string(Info().Version),
                                    record.Segment},
      _packages(list.Host().OpenPackages(
          Info(), _meta, _record.PackagesData, _offer.Packages, [this] { _list.Save(); })),
      _progress(list.MakeProgress(*this)), _firstSteps(_meta, *_progress), _conditions(list.Host()),
      _gate(list.Host()) {
    _meta.Additions = _progress->Additions();
    list.Host().App.SessionStateChanged.Add(*this, [this](platform::QuellSessionState state) {
        if (state != platform::QuellSessionState::started) return;
        _isBannerReported = false;
        if (const auto type = _bannerInSight) BannerShown(*type);
    });
}

// ---- The event's stage

Stage LiveEvent::StageNow() const {
    const bool isAsleep =
        State() == GeneralState::Active && Has(EventFlag::ConditionsPassedFromSync) && IsImpossible(_offer);
    if (_stage == Stage::Gone) return Stage::Gone;
    if (_conditions.IsWaiting() || isAsleep) return Stage::Waiting;
    if (IsForgotten() || EndsUntold()) return Stage::Gone;

    // An open event stays open, even if a package turns out to be broken and is downloaded again.
    const bool isHere = _stage >= Stage::Open || (_packages->IsReady() && _hasBalance);
    const bool hasBanner =
        _stage == Stage::Announced || Info().Launch == LaunchesWith::Nothing ||
        (Info().Launch == LaunchesWith::Banner && _packages->IsReady(EventPackageType::Banner));
    if (!isHere) return hasBanner ? Stage::Announced : Stage::Coming;

    if (State() != GeneralState::Finished && !NewEnd()) return Stage::Open;
    if (!Has(EventFlag::FinishPopupShown) || _isEndOpen) return Stage::Over;
    if (StaysForNow()) return Stage::Staying;
    // If the player learned before this start of the game how the event ended, there is no banner to hide.
    const bool isThere = _stage != Stage::Open && Has(EventFlag::BannerShown) && _list.Host().Screens;
    return isThere ? Stage::Leaving : Stage::Gone;
}

/// How the event has just ended, if it has. If the player wins the last level after the event's time, it
/// still counts as won.
std::optional<FinishReason> LiveEvent::NewEnd() const {
    const bool isWon = _stage >= Stage::Open && _progress->Position().IsComplete;
    if (isWon && FinishReason() != FinishReason::Complete) return FinishReason::Complete;
    if (State() != GeneralState::Finished && Now() >= _record.FinishDate()) return FinishReason::Timeout;
    return std::nullopt;
}

/// Whether the event ends now, or had ended before this start of the game, and the player won't be told how
/// it ended: they know already, have never seen the event, or the packages for the message are missing.
bool LiveEvent::EndsUntold() const {
    const auto newEnd = NewEnd();
    const bool wasOver = _stage == Stage::Waiting && State() == GeneralState::Finished;
    if (!newEnd && !wasOver) return false;

    const bool isTold = wasOver && Has(EventFlag::FinishPopupShown) && Now() >= _record.FinishDate();
    const bool isWon = newEnd.value_or(FinishReason()) == FinishReason::Complete;
    // The banner of a locked event only says that it opens soon. The invitation comes once it is open.
    const bool wasLocked = GradualLaunchConfig::Read(_offer.SpecificConfigData).has_value();
    const bool wasSeen = WasOpen() || (Has(EventFlag::BannerShown) && !wasLocked);
    const bool isHere = _stage >= Stage::Open || _packages->IsDownloaded();
    return isTold || !(isWon || wasSeen) || !isHere;
}

/// Whether the player was invited to the open event, or has been there, or has seen a card about it.
bool LiveEvent::WasOpen() const {
    return Has(EventFlag::PromoPopupShown) || Has(EventFlag::ScreenShown) ||
           Has(EventFlag::ProgressCardShown);
}

/// Whether the event's time ended so long ago that the player isn't told any more how it ended.
bool LiveEvent::IsForgotten() const {
    return Now() >= _record.FinishDate() + Info().TerminateAfter;
}

bool LiveEvent::StaysForNow() const {
    return FinishReason() == FinishReason::Complete && _progress->StaysWhenWon() &&
           Now() < _record.FinishDate();
}

void LiveEvent::Step() {
    const events::Stage next = StageNow();
    if (_stage == Stage::Gone || next == Stage::Waiting) return;
    if (next == Stage::Gone) return Expire();
    const std::int64_t end = _record.FinishDate();
    _clock.Start(core::FromLocalSeconds(Now() < end ? end : end + Info().TerminateAfter), [this] {
        Step();
        if (_stage == Stage::Over) Changed.Raise();  // a banner that nobody has seen doesn't come any more
    });

    const auto newEnd = NewEnd();
    if (newEnd) SetFinished(*newEnd);
    if (next != _stage) {
        // Until it opens, an event enters each stage of its life in turn and skips none.
        Enter(_stage < Stage::Open ? static_cast<events::Stage>(static_cast<int>(_stage) + 1) : next);
        if (StageNow() != _stage) return Step();
    } else if (!newEnd) {
        return;
    }
    Changed.Raise();
    if (_stage == Stage::Open || _stage == Stage::Over) AskForPopup();
}

void LiveEvent::Enter(events::Stage stage) {
    if (_stage == Stage::Staying) {  // it was won before, and its time is over now
        _list.Leave(_record);        // the next offers may come before its banner has disappeared
        ReportState(*this, Info().TimeOver);
    }
    _stage = stage;
    if (stage == Stage::Coming) {
        _record.SetFlag(EventFlag::ConditionsPassedFromSync, false);
        // Nobody is locked out of an event that was open for them, even if a newer offer asks for more.
        if (State() != GeneralState::Finished && !WasOpen()) LockUntilOpened();
        _packages->Open();
    }
    if (stage == Stage::Announced) {
        if (State() == GeneralState::Idle) {
            if (!Info().IsReportedAsSeen) _meta.Send("lo_start");
            _record.GeneralState = GeneralState::Active;
            _list.Save();
        }
        _list.Launched.Raise(*this);
    }
    if (stage == Stage::Open && State() == GeneralState::Active) {
        ReportState(*this, EventState::active);
    } else if (stage == Stage::Open && !Info().IsReportedAsSeen) {
        ReportState(
            *this, FinishReason() == FinishReason::Complete ? EventState::completed : Info().TimeOver);
    }
}

void LiveEvent::SetFinished(events::FinishReason reason) {
    const bool isLateWin = State() == GeneralState::Finished;
    _record.GeneralState = GeneralState::Finished;
    _record.FinishReason = reason;
    _list.Save();
    if (auto* screens = _list.Host().Screens) screens->ClosePopup(*this);
    if (Info().IsReportedAsSeen && isLateWin) return;  // its report about the end has yet to come
    if (!Info().IsReportedAsSeen) ReportFinish(*this);
    ReportState(*this, reason == FinishReason::Complete ? EventState::completed : Info().TimeOver);
}

/// Ends the event without telling the player how it ended.
void LiveEvent::Expire() {
    if (IsForgotten()) {
        _record.SetFlag(EventFlag::Terminated);
        if (!Info().IsReportedAsSeen) ReportState(*this, EventState::terminated);
    }
    if (const auto end = NewEnd()) SetFinished(*end);
    const bool hasEndedMeanwhile = _stage == Stage::Waiting && Now() >= _record.FinishDate();
    if (Info().IsReportedAsSeen && hasEndedMeanwhile && FinishReason() == FinishReason::Complete)
        ReportState(*this, Info().TimeOver);  // its win was reported in an earlier run of the game
    Leave();
}

void LiveEvent::Leave() {
    if (Info().IsReportedAsSeen) ReportFinish(*this);
    Remove();
}

void LiveEvent::Remove() {
    if (std::exchange(_stage, Stage::Gone) == Stage::Gone) return;
    _conditions.Stop();
    _gate.Stop();
    _clock.Stop();

    const core::Deed all(_list.Host().Storage);
    if (auto* screens = _list.Host().Screens) screens->Close(*this);
    _packages->Remove();
    _list.End(*this);
}

void LiveEvent::AskForPopup() {
    if (auto* screens = _list.Host().Screens) screens->RequestPopup();
}

// ---- The event's offer

void LiveEvent::Start(bool isNew) {
    _record.Duration = _offer.Meta.DurationSec;
    if (BeganFarAhead()) {
        _record.StartDate = FirstMoment();
        // An event that still waits for its packages begins anew. Its conditions may not be met any more.
        if (State() == GeneralState::Idle) _record.SetFlag(EventFlag::ConditionsPassed, false);
    }
    _list.Save();
    _packages->Ready.Add(*this, &LiveEvent::OnPackageReady);
    if (Info().IsReportedAsSeen) _packages->Start();  // what is on the disk already is no news for reports
    _packages->Downloaded.Add(*this, [this](EventPackageType) {
        if (!_packages->IsReady()) TellWhatIsMissing();
    });
    _packages->Start();
    if (!isNew) _missing = WaitMessage(*this);  // an earlier run of the game has told this
    FetchPictures(_offer.Awards);
    if (State() == GeneralState::Finished) return Step();
    if (State() == GeneralState::Active) return Run();
    _record.GeneralState = GeneralState::Idle;
    if (!Has(EventFlag::ConditionsPassed)) TellWhatIsMissing();
    WaitForConditions();
}

void LiveEvent::Update(const MasterConfigEvent& offer) {
    const bool isOver = State() == GeneralState::Finished && !StaysForNow();
    if (_stage == Stage::Gone || isOver || offer.IsSameAs(_offer)) return;
    _offer = offer;
    const bool takesDuration = State() == GeneralState::Idle || Info().TakesNewDuration;
    if (takesDuration && _record.Duration != offer.Meta.DurationSec) {
        _record.Duration = offer.Meta.DurationSec;
        _list.Save();
    }
    _packages->Offer(offer.Packages);
    FetchPictures(_offer.Awards);
    if (_conditions.IsWaiting()) return WaitForConditions();
    if (Locked()) LockUntilOpened();  // once the event has opened, a newer offer can't lock it again
    Step();
    Changed.Raise();
}

void LiveEvent::BeginAtOnce() {
    if (_conditions.IsWaiting()) {
        _conditions.Stop();
        OnConditionsMet();
    }
    _gate.Stop();
}

void LiveEvent::WaitForConditions() {
    auto conditions = _offer.Meta.StartConditions;
    std::erase_if(conditions, [](const auto& each) { return !StartConditions::IsKnown(each.first); });
    _conditions.Start(std::move(conditions), std::nullopt, [this] { OnConditionsMet(); });
}

void LiveEvent::OnConditionsMet() {
    if (!Has(EventFlag::ConditionsPassed)) {
        _record.SetFlag(EventFlag::ConditionsPassed);
        _record.StartDate = FirstMoment();
        _isTooLate = Now() >= _record.FinishDate();
        if (Info().Launch == LaunchesWith::Nothing) ChooseSegment();  // its balance comes later
        _list.Save();
        if (!_isTooLate) TellWhatIsMissing();
    }
    Run();
}

/// When an event begins whose conditions are met now.
std::uint32_t LiveEvent::FirstMoment() const {
    return StartConditions::StartDate(_offer.Meta.StartConditions).value_or(Now());
}

/// Whether the event began while the device's clock was far ahead. It would last until then, and no other one
/// would come. But a clock that stands before the game's installation is wrong itself: some devices begin in
/// 1970 until they have a network.
bool LiveEvent::BeganFarAhead() const {
    return _record.StartDate > std::int64_t{Now()} + _record.Duration &&
           engine::Clock().UtcNow() >= engine::Clock().ToUtc(_list.Host().App.InstallDate());
}

void LiveEvent::Run() {
    Step();
    // An event that begins without packages reports now what is missing. Other events do so when their first
    // package has arrived.
    const bool isFirst = Info().Launch == LaunchesWith::Nothing && _stage == Stage::Announced;
    if (isFirst) TellWhatIsMissing();
}

/// Kinds with `IsReportedAsSeen` tell only news, and not that the last package has come.
void LiveEvent::TellWhatIsMissing() {
    const std::string told = std::exchange(_missing, WaitMessage(*this));
    const bool isNews = _missing != told && (told.empty() || !_packages->IsDownloaded());
    if (isNews || !Info().IsReportedAsSeen) _meta.Send("lo_state", {EventState::wait, _missing});
}

/// The player can see a locked event, but not play it.
void LiveEvent::LockUntilOpened() {
    const auto gate = GradualLaunchConfig::Read(_offer.SpecificConfigData);
    if (!gate) return _gate.Stop();
    _gate.Start(gate->Conditions, std::max(gate->Count, 1u), [this] {
        Changed.Raise();
        AskForPopup();
    });
    if (_gate.IsWaiting() && !_gate.CanBeMet()) {
        _meta.Failures().Report("config",
            "invalid_value",
            "conditions",
            "the event can't open, because the game doesn't know enough of its conditions. ev id: " +
                std::to_string(Id()));
    }
}

// ---- The event's packages

void LiveEvent::OnPackageReady(EventPackageType type) {
    if (_stage == Stage::Gone || (type == EventPackageType::Levels && !UseBalance())) return;
    Step();
    if (_stage >= Stage::Open) return;
    // An event that begins with its banner reports its packages only once that one is ready.
    if (_stage > Stage::Coming || Info().Launch != LaunchesWith::Banner) TellWhatIsMissing();
    Changed.Raise();
}

bool LiveEvent::UseBalance() {
    const core::Deed all(_list.Host().Storage);  // the new balance may give the player something
    const auto used = _progress->Use(*_packages->Levels(), ChooseSegment());
    _hasBalance = used.has_value();
    _meta.Additions = _progress->Additions();
    if (!used) {
        _packages->ReDownload(EventPackageType::Levels, {});
        return false;
    }
    if (*used != _record.Segment) {
        _meta.Segment = _record.Segment = *used;
        _list.Save();
    }
    _list.LevelsValidated.Raise(*this);
    return _stage != Stage::Gone;
}

/// Chooses the player's group for this event, which decides on the balance. It stays the same until the event
/// ends, even if the player's group changes.
std::uint8_t LiveEvent::ChooseSegment() {
    if (!Has(EventFlag::SegmentSelected)) {
        _record.Segment = static_cast<std::uint8_t>(Game().GetSegmentationParameter(Info().Id, Settings()));
        _meta.Segment = _record.Segment;
        Note(EventFlag::SegmentSelected);
    }
    return _record.Segment;
}

void LiveEvent::OnActiveVariantsChanged() {
    // An event whose balance is still to come reads the variant with it.
    if (_stage == Stage::Gone || !_hasBalance || !_progress->HasNewVariant()) return;
    if (UseBalance()) Step();
    Changed.Raise();
}

// ---- For other parts of the game

const EventsSettings& LiveEvent::AllSettings() const {
    return _list.Host().Settings;
}

const EventsAdapter& LiveEvent::Game() const {
    return _list.Host().Game;
}

engine::Date LiveEvent::End() const {
    return core::FromLocalSeconds(_record.FinishDate());
}

bool LiveEvent::CanShowBanner() const {
    if (_stage < Stage::Announced || _stage >= Stage::Leaving) return false;
    if (Info().Launch != LaunchesWith::Nothing) return true;
    // A banner that the player has never seen doesn't come once the event's time is over.
    const bool mayCome = _stage >= Stage::Open && Now() < _record.FinishDate();
    return _hasBalance && _packages->IsReady(EventPackageType::Banner) &&
           (mayCome || Has(EventFlag::BannerShown));
}

bool LiveEvent::CanOpenScreen() const {
    if (_stage == Stage::Gone || !Has(EventFlag::ConditionsPassed) || Locked()) return false;
    return StaysForNow() || !(Has(EventFlag::FinishPopupShown) || Has(EventFlag::BannerShownAfterFinish));
}

std::optional<Lock> LiveEvent::Locked() const {
    return _gate.IsWaiting() ? std::optional(_gate.Missing()) : std::nullopt;
}

void LiveEvent::Note(EventFlag flag) {
    if (Has(flag)) return;
    _record.SetFlag(flag);
    _list.Save();
}

// ---- What the player has seen

void LiveEvent::BannerCame() {
    if (_stage == Stage::Gone || Has(EventFlag::BannerShown)) return;
    _record.SetFlag(EventFlag::BannerShownWithReadyResources);
    Note(EventFlag::BannerShown);
    if (Info().IsReportedAsSeen) _meta.Send("lo_start");
}

void LiveEvent::BannerShown(std::string_view bannerType) {
    if (_stage == Stage::Gone) return;
    BannerCame();
    const bool isEnd = State() == GeneralState::Finished && !StaysForNow();
    if (isEnd) Note(EventFlag::BannerShownAfterFinish);
    _bannerInSight = std::string(bannerType);
    if (!std::exchange(_isBannerReported, true)) {
        _meta.Send("lo_show_banner", {CanShowFullUi() ? "ready" : "loading", bannerType});
    }
}

void LiveEvent::BannerHidden() {
    if (_stage != Stage::Leaving) return;
    Note(EventFlag::BannerDisappearShown);
    Leave();
}

bool LiveEvent::IsFirstVisit() const {
    return _list.IsFirstVisit();
}

void LiveEvent::ScreenOpened() {
    _isScreenOpen = true;
    _list.Visited();
    Note(EventFlag::ScreenShown);
    _firstSteps.OpenEventScreen();
}

/// A popup about the event's end that was open on this screen has closed, too.
void LiveEvent::ScreenClosed() {
    _isScreenOpen = _isEndOpen = false;
    Step();
}

std::optional<PopupTopic> LiveEvent::WaitingPopup() const {
    if (_stage == Stage::Over && !Has(EventFlag::FinishPopupShown)) {
        return FinishReason() == FinishReason::Complete ? PopupTopic::Won : PopupTopic::Over;
    }
    const bool isKnown = Has(EventFlag::PromoPopupShown) || Has(EventFlag::ScreenShown) || Locked();
    return _stage == Stage::Open && !isKnown ? std::optional(PopupTopic::Promo) : std::nullopt;
}

void LiveEvent::PopupShown(PopupTopic popup) {
    if (popup == PopupTopic::Promo) return Note(EventFlag::PromoPopupShown);
    _isEndOpen = true;
    _record.SetFlag(EventFlag::FinishPopupShown);
    if (StaysForNow()) {
        _list.Save();
    } else {
        _list.Leave(_record);
    }
}

void LiveEvent::PopupClosed(PopupTopic popup) {
    if (popup == PopupTopic::Promo) return;
    _isEndOpen = false;
    Step();
}

// ---- The event's levels

void LiveEvent::OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) {
    // The player's data were deleted during this level. It belongs to the event before that.
    if (State() == GeneralState::Idle) return;
    const std::uint32_t stage = _progress->StageInReports(moment);
    platform::EventParams more;
    const std::string place = _progress->LevelPlace(request);
    if (!place.empty() && moment != LevelMoment::Lost) more.emplace_back("loc", place);
    ReportLevel(*this, moment, request, stage, timeSec, more);
    if (moment == LevelMoment::Started) _firstSteps.LevelStarted();
    if (moment == LevelMoment::Won) _firstSteps.LevelFinished();
    _progress->OnLevel(moment, request, timeSec);
    if (moment != LevelMoment::Moved) Changed.Raise();
}

bool LiveEvent::IsCounting() const {
    return _stage != Stage::Gone && _hasBalance && State() != GeneralState::Idle && !Locked();
}

}  // namespace events
