#include "events/core/api/EventsController.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "core/storage/LocalStorage.h"
#include "engine/assets/Assets.h"
#include "engine/run/Routine.h"
#include "events/core/config/MasterConfigService.h"
#include "events/core/levels/EventsAdapterLevels.h"
#include "events/core/levels/EventsCoreGameModeStrategy.h"
#include "events/core/life/StartConditions.h"
#include "events/core/packages/PackagesRegistry.h"
#include "events/core/reports/EventDeeplinks.h"
#include "events/core/reports/EventNotificationIntent.h"
#include "events/core/reports/EventReminders.h"
#include "gameplay/records/GameProfileManager.h"
#include "platform/config/IConfigController.h"
#include "platform/native/IQuellAppController.h"
#include "platform/network/VNetwork.h"
#include "services/scenes/SceneHelper.h"
#include "ui/windows/UiSceneSettings.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>

namespace events {

using core::ProjectContext;

namespace {

constexpr const char* RemoteSwitch = "events_core_enabled";

bool IsOn(const platform::IConfigController& remote, std::string_view key, bool otherwise) {
    return remote.GetConfigValue<int>(key, otherwise ? 1 : 0) == 1;
}

/// The modes whose won levels count for the start conditions of events.
std::set<gameplay::GameMode> CountedModes(const EventsSetup& setup) {
    std::set<gameplay::GameMode> modes(
        setup.Settings->AccountedModes.begin(), setup.Settings->AccountedModes.end());
    for (const auto& kind : setup.Kinds) {
        if (setup.Settings->Of(kind->Name).CountsOwnLevels) modes.insert(kind->Mode);
    }
    return modes;
}

}  // namespace

/// All parts of live events. Each member may use those above it.
struct EventsController::Parts final : engine::Tracked {
    Parts(EventsController& events,
        const EventsSetup& setup,
        core::LocalStorage& storage,
        platform::IQuellAppController& app,
        platform::VNetwork& network,
        gameplay::GameProfileManager& profile);

    void SetEvents(const MasterConfig& offers);
    void SetEventsOf(EventList& kind, const MasterConfig& offers);
    OffersQuestion Question() const;
    bool Is(const EventTypeInfo& kind, KindRestriction restriction) const;
    void ReportAvailability(const EventTypeInfo& kind) const;

    EventsController& Events;
    const EventsSetup& Setup;
    PackagesRegistry Packages;
    EventsAdapterLevels Levels;
    EventsHost Host;
    std::map<std::pair<std::uint32_t, KindRestriction>, bool> Restrictions;
    // The rules that the game has set while it runs, by kind.
    std::map<std::uint32_t, std::vector<banners::CardRule>> CardRules;
    std::vector<std::unique_ptr<EventList>> Kinds;
    const EventTypeInfo* Wanted = nullptr;  // the only kind that the server is asked for; none: all kinds
    MasterConfigService Offers;
    EventReminders Reminders;
    EventDeeplinks Deeplinks;
};

EventsController::Parts::Parts(EventsController& events,
    const EventsSetup& setup,
    core::LocalStorage& storage,
    platform::IQuellAppController& app,
    platform::VNetwork& network,
    gameplay::GameProfileManager& profile)
    : Events(events), Setup(setup), Packages(*setup.Settings, network, app), Levels(events),
      Host{.Settings = *setup.Settings,
          .Storage = storage,
          .App = app,
          .Profile = profile,
          .CountedModes = CountedModes(setup),
          .OpenPackages =
              [this](const auto& kind, const auto& event, auto& stored, const auto& offered, auto changed) {
                  return Packages.Open(kind, event, stored, offered, std::move(changed));
              },
          .RemovePackages = [this](const EventPackagesData& stored) { Packages.Remove(stored); },
          .Game = setup.Game},
      Offers(*setup.Settings, network, app, [this] { return Question(); }), Reminders(events),
      Deeplinks(events) {}

EventsController::EventsController(EventsSetup setup) : _setup(std::move(setup)) {}
EventsController::~EventsController() = default;

void EventsController::Start(core::LocalStorage& storage,
    platform::IConfigController& config,
    platform::IQuellAppController& app,
    platform::VNetwork& network,
    gameplay::GameProfileManager& profile,
    services::IAwardsInitializer&) {
    if (!_setup.Settings || !IsOn(config, RemoteSwitch, true)) return SetInitialized();
    _parts = std::make_unique<Parts>(*this, _setup, storage, app, network, profile);
    bool wantsFreshOffers = Settings().ForgetsStoredOffer;
    for (const EventTypeInfo* kind : _setup.Kinds) {
        if (IsOn(config, kind->Switch, Settings().Of(kind->Name).IsEnabledByDefault)) {
            auto& list = *_parts->Kinds.emplace_back(std::make_unique<EventList>(*kind, _parts->Host));
            wantsFreshOffers = wantsFreshOffers || list.WantsFreshOffers();
            _game.AddMode(kind->Mode, [this] { return std::make_unique<EventsCoreGameModeStrategy>(*this); });
            const auto open = [this, kind] {
                services::SceneHelper::LoadScene(
                    services::ProjectScenes::Menu, [this, kind] { OpenAtOnce(*kind); });
            };
            _game.AddScreen({.ScreenId = std::string(kind->Target) + "_event",
                .Open = open,
                .WindowId = std::string(kind->ScreenId)});
            _game.AddWindows({services::ProjectScenes::Menu, services::ProjectScenes::Game},
                engine::Assets().Get<ui::UiSceneSettings>(kind->Windows));
            list.Changed.Add(*this, [this] { EventsChanged.Raise(); });
            list.Launched.Add(*this, [this](LiveEvent& event) { EventLaunched.Raise(event); });
            list.Finished.Add(*this, [this](LiveEvent& event) { EventFinished.Raise(event); });
            list.LevelsValidated.Add(*this, [this](LiveEvent& event) { EventLevelsValidated.Raise(event); });
        }
        _parts->ReportAvailability(*kind);
    }
    storage.UserDataRemoved.Add(*this, [this] {
        // By the next frame, all saved records are deleted. Then the offered events begin as for a new
        // player.
        core::DelayFrames(*this, [this] {
            for (EventList* kind : Kinds()) kind->Forget();
            if (const MasterConfig* offers = _parts->Offers.Current()) {
                _parts->Offers.Store();
                _parts->SetEvents(MasterConfig(*offers));
            }
        });
    });
    ActiveVariantsChanged.Add(*_parts, [this] {
        for (const auto& event : Events()) {
            if (event) event->OnActiveVariantsChanged();
        }
    });
    ConditionCountChanged.Add(*_parts, [this] {
        for (const auto& event : Events()) {
            if (event) event->OnConditionCountChanged();
        }
    });
    _game.AddLevelListener(_parts->Levels);
    _game.AddReminders(_parts->Reminders);
    _game.AddDeeplinks(_parts->Deeplinks);
    if (wantsFreshOffers) _parts->Offers.Forget();
    _parts->Offers.Received.Add(*_parts, &Parts::SetEvents);
    SetInitialized();  // the windows and banners must be ready before an event begins
    _parts->Offers.Start();
}

// ---- Offers

void EventsController::Parts::SetEvents(const MasterConfig& offers) {
    for (const MasterConfigEvent& offer : offers.Content) {
        if (offer.Meta == MasterConfigEventMeta())
            Failures.Report("config", "invalid_value", "", "event's meta is null");
    }
    for (const auto& kind : Kinds) {
        const bool isAskedFor = !Wanted || Wanted == &kind->Info();
        if (isAskedFor) SetEventsOf(*kind, offers);
    }
}

void EventsController::Parts::SetEventsOf(EventList& kind, const MasterConfig& offers) {
    std::vector<MasterConfigEvent> own;
    for (const MasterConfigEvent& offer : offers.Content) {
        if (offer.Meta.EventType != kind.Info().Id) continue;
        own.push_back(offer);
        if (Is(kind.Info(), KindRestriction::BeginsNothingNew)) {
            constexpr auto never = static_cast<std::uint32_t>(EventConditionType::ImpossibleToLaunch);
            own.back().Meta.StartConditions[never] = 0;
        }
    }
    kind.SetEvents(own, Offers.IsFresh());
}

OffersQuestion EventsController::Parts::Question() const {
    OffersQuestion question;
    for (const auto& kind : Kinds) {
        const EventTypeInfo& info = kind->Info();
        if (Wanted && Wanted != &kind->Info()) continue;
        if (!question.Kinds.empty()) question.Kinds += ';';
        question.Kinds.append(info.Name).append("=").append(info.Version);
        std::ranges::copy(kind->Held(), std::back_inserter(question.Held));
    }
    return question;
}

// ---- Events

std::vector<EventList*> EventsController::Kinds() const {
    std::vector<EventList*> kinds;
    if (!_parts) return kinds;
    for (const auto& kind : _parts->Kinds) kinds.push_back(kind.get());
    return kinds;
}

std::vector<engine::Ref<LiveEvent>> EventsController::Events() const {
    std::vector<engine::Ref<LiveEvent>> events;
    for (const EventList* kind : Kinds()) std::ranges::copy(kind->Live(), std::back_inserter(events));
    return events;
}

LiveEvent* EventsController::Find(std::uint32_t kind, std::uint32_t event) const {
    for (const EventList* list : Kinds()) {
        if (list->Info().Id == kind) return list->Find(event);
    }
    return nullptr;
}

std::vector<EventPlayInfo> EventsController::GetEventsInfos() const {
    std::vector<EventPlayInfo> infos;
    for (const auto& event : Events()) {
        if (!event || event->Stage() != Stage::Open) continue;
        const EventPosition now = event->Progress().Position();
        const EventLevelMode counts = event->Progress().LevelMode();
        infos.push_back({.EventTypeId = event->Info().Id,
            .EventId = event->Id(),
            .FinishDateUnixSec = static_cast<std::uint32_t>(event->Record().FinishDate()),
            .AvailableLevels = counts == EventLevelMode::ScorePoints ? 0 : now.Levels - now.LevelsWon,
            .LevelsMode = counts});
    }
    return infos;
}

EventsFinishesInfo EventsController::GetFinishedEventsCount(EventFinishFilter filter) const {
    EventsFinishesInfo info;
    for (const EventList* kind : Kinds()) {
        const std::uint32_t count = kind->FinishedCount(filter == EventFinishFilter::Win);
        info.FinishesBySubs[kind->Info().Id] = count;
        info.Total += count;
    }
    return info;
}

void EventsController::OpenAtOnce(const EventTypeInfo& kind) {
    engine::Run(*this, [this, &kind]() -> engine::Routine {
        const auto find = [this, &kind]() -> LiveEvent* {
            for (const auto& event : Events()) {
                if (event && &event->Info() == &kind) return event.Get();
            }
            return nullptr;
        };
        // The server may offer an event of another kind now. If the game asks it only for the wanted kind, it
        // always offers an event of that kind.
        if (_parts && !find()) {
            _parts->Wanted = &kind;
            _parts->Offers.Ask();
        }
        constexpr engine::AtMost longest{30, "an event to open at once"};  // perhaps it was finished before
        if (co_await engine::Until([this, find] { return find() && Screens(); }, longest)) {
            find()->BeginAtOnce();
            if (LiveEvent* event = find()) Screens()->OpenScreen(*event, {.Placement = "g_startscreen"});
        }
        // Asks the server for events of all kinds again, so that the other events go on.
        if (std::exchange(_parts->Wanted, nullptr)) _parts->Offers.Ask();
    });
}

bool EventsController::TryOpenFromNotification(const std::string& intent) const {
    const auto reminder = EventNotificationIntent::Parse(intent);
    return reminder && std::ranges::any_of(Kinds(), [&](const EventList* list) {
        const EventTypeInfo& kind = list->Info();
        return kind.Id == reminder->EventTypeId && kind.OpenFromReminder && !IsHidden(kind) &&
               kind.OpenFromReminder(*reminder);
    });
}

void EventsController::ClearEventsLevelsProgress(std::uint32_t kind) const {
    for (const auto& event : Events()) {
        if (event && event->Info().Id == kind) event->Progress().ClearLevels();
    }
}

void EventsController::SetupWidgetLogic(
    const std::vector<banners::CardRule>& setup, std::optional<std::uint32_t> kind) {
    for (const EventList* list : Kinds()) {
        if (!kind || *kind == list->Info().Id) _parts->CardRules[list->Info().Id] = setup;
    }
}

const std::vector<banners::CardRule>& EventsController::CardRulesOf(const EventTypeInfo& kind) const {
    const auto replaced = _parts->CardRules.find(kind.Id);
    return replaced == _parts->CardRules.end() ? Settings().Of(kind.Name).Cards : replaced->second;
}

// ---- Kinds of events that are hidden, or that begin no new events

bool EventsController::Parts::Is(const EventTypeInfo& kind, KindRestriction restriction) const {
    const auto changed = Restrictions.find({kind.Id, restriction});
    if (changed != Restrictions.end()) return changed->second;
    const EventKindSettings& settings = Setup.Settings->Of(kind.Name);
    return restriction == KindRestriction::Hidden ? settings.IsHidden : settings.BeginsNothingNew;
}

bool EventsController::IsHidden(const EventTypeInfo& kind) const {
    return _parts && _parts->Is(kind, KindRestriction::Hidden);
}

void EventsController::Restrict(std::uint32_t kind, KindRestriction restriction, bool isRestricted) {
    const auto known = std::ranges::find(_setup.Kinds, kind, &EventTypeInfo::Id);
    if (!_parts || known == _setup.Kinds.end() || _parts->Is(**known, restriction) == isRestricted) return;
    _parts->Restrictions[{kind, restriction}] = isRestricted;
    _parts->ReportAvailability(**known);
    const MasterConfig* offers = _parts->Offers.Current();
    for (EventList* list : Kinds()) {
        if (&list->Info() == *known && restriction == KindRestriction::BeginsNothingNew && offers) {
            _parts->SetEventsOf(*list, *offers);
        }
    }
    EventsChanged.Raise();
}

void EventsController::Parts::ReportAvailability(const EventTypeInfo& kind) const {
    const bool isOn = std::ranges::any_of(Kinds, [&](const auto& list) { return &list->Info() == &kind; });
    const char* state = !isOn ? "off" : Is(kind, KindRestriction::Hidden) ? "off_temp" : "on";
    MetaOf(kind).Send("lo_availability", {state, Is(kind, KindRestriction::BeginsNothingNew) ? "off" : "on"});
}

// ---- Screens

void EventsController::UseScreens(IEventScreens* screens) {
    if (_parts) _parts->Host.Screens = screens;
}

IEventScreens* EventsController::Screens() const {
    return _parts ? _parts->Host.Screens : nullptr;
}

}  // namespace events
