#include "core/serializer/Records.h"
#include "core/storage/LocalStorage.h"
#include "engine/data/ValueText.h"
#include "events/core/life/EventList.h"
#include "events/core/life/EventTime.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/life/StartConditions.h"
#include "events/map/MapEvent.h"
#include "events/postcard/PostcardEvent.h"
#include "events/preparation/PreparationEvent.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "platform/native/IQuellAppController.h"
#include "tests/FeatureTest.h"

#include <set>

namespace events {
namespace {

using enum EventPackageType;
using Types = std::set<EventPackageType>;

constexpr std::uint32_t Day = 24 * 3600;
constexpr std::uint32_t Week = 7 * Day;

// ---- An event whose files and levels are made up

struct MadeUpLevels final : LevelsPackage {
    std::optional<std::string> Read(std::uint32_t) const override { return std::nullopt; }
};

struct MadeUpPackages final : EventPackages, EventContent {
    MadeUpPackages(const EventTypeInfo& kind, const Types& here) : Kind(kind), Here(here) {}

    void Start() override {  // finds once what is on the disk
        if (std::exchange(IsStarted, true)) return;
        for (const auto type : Types(Here)) Downloaded.Raise(type);
    }
    void Offer(const PackageList&) override {}
    void Open() override {
        IsOpen = true;
        for (const auto type : Types(Here)) Ready.Raise(type);
    }
    void Hurry() override {}
    void Remove() override { Here.clear(); }

    bool IsDownloaded(EventPackageType type) const override { return Here.contains(type); }
    bool IsDownloaded() const override {
        return std::ranges::all_of(Kind.Packages, [this](auto type) { return Here.contains(type); });
    }
    bool IsReady(EventPackageType type) const override { return IsOpen && IsDownloaded(type); }
    bool IsReady() const override { return IsOpen && IsDownloaded(); }
    bool IsBusy() const override { return false; }
    std::optional<PackageCallbackReason> Trouble() const override { return std::nullopt; }
    bool IsHaveSpaceToDownload() const override { return true; }
    const EventContent& Content() const override { return *this; }
    const LevelsPackage* Levels() const override {
        return IsReady(EventPackageType::Levels) ? &_levels : nullptr;
    }
    void ReDownload(EventPackageType, const std::string&) override {}

    const std::shared_ptr<const core::FeatureContent>& Feature() const override { return _feature; }
    std::shared_ptr<const void> Find(std::type_index, std::string_view) const override { return nullptr; }

    const EventTypeInfo& Kind;
    Types Here;
    bool IsStarted = false, IsOpen = false;

private:
    MadeUpLevels _levels;
    std::shared_ptr<const core::FeatureContent> _feature = std::make_shared<core::FeatureContent>();
};

struct MadeUpProgress final : EventProgress {
    using EventProgress::EventProgress;
    std::optional<std::uint8_t> Use(const LevelsPackage&, std::uint8_t segment) override { return segment; }
    void OnLevel(LevelMoment moment, const EventPlayRequest&, std::uint32_t) override {
        if (moment != LevelMoment::Won) return;
        ++Won;
        if (Won == 2) _event.Step();
    }
    void ClearLevels() override {}
    EventPosition Position() const override {
        return {.Stage = 0, .Stages = 1, .LevelsWon = Won, .Levels = 2, .IsComplete = Won == 2};
    }
    UnseenStep Unseen() const override { return {}; }
    void ApplyWatchedStep() override {}
    std::uint32_t Onboarding() const override { return 0; }
    void SetOnboarding(std::uint32_t) override {}
    bool StaysWhenWon() const override { return Stays; }
    bool OpenScreen(const ScreenRequest&) override { return true; }
    CardReport ReportOnCard() const override { return {}; }

    std::uint32_t Won = 0;
    bool Stays = false;
};

struct MadeUpKind {
    explicit MadeUpKind(EventTypeInfo info) : Info(std::move(info)) {
        Info.OpenStore = [this](core::LocalStorage&) { return std::make_unique<Store>(*this); };
    }

    struct Store final : EventStore {
        explicit Store(MadeUpKind& kind) : Kind(kind) {}
        StoredEvents Read() override { return Kind.Stored; }
        void Save(const StoredEvents& events) override {
            Kind.Stored = events;
            const bool hasBegun = !events.Events.empty() && events.Events.front().StartDate != 0;
            if (hasBegun && !Kind.Begun) Kind.Begun = events.Events.front();
        }
        std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) override {
            auto progress = std::make_unique<MadeUpProgress>(event);
            progress->Won = Kind.Won;
            progress->Stays = Kind.Stays;
            return progress;
        }
        MadeUpKind& Kind;
    };

    EventTypeInfo Info;
    StoredEvents Stored;
    std::optional<EventRecord> Begun;  // the first save after the event's begin
    std::uint32_t Won = 0;
    bool Stays = false;
};

EventTypeInfo Map() {
    return map::MapInfo();
}
EventTypeInfo Preparation() {
    return preparation::PreparationInfo();
}

// ---- The game around it

struct Life : FeatureTest {
    Life() {
        Start();
        Host.emplace(EventsHost{.Settings = Settings,
            .Storage = Game->Get<core::LocalStorage>(),
            .App = Game->Get<platform::IQuellAppController>(),
            .Profile = Game->Get<gameplay::GameProfileManager>(),
            .CountedModes = {gameplay::GameMode::Default},
            .OpenPackages =
                [this](const auto& kind, const auto&, auto&, const auto&, auto) {
                    return std::make_unique<MadeUpPackages>(kind, Here);
                },
            .RemovePackages = [](const EventPackagesData&) {},
            .Screens = &Screens});
    }

    /// The game starts, hears of these offers and looks around.
    void Begin(MadeUpKind& kind, const std::vector<MasterConfigEvent>& offers) {
        List.reset();
        List.emplace(kind.Info, *Host);
        List->SetEvents(offers);
        Wait(0);
    }
    void WinLevels(std::uint32_t all) {
        Host->Profile.SetLevelsCompleted(gameplay::GameMode::Default, all);
        Wait(0);
    }
    /// What the player has begun in the event's own level.
    gameplay::GameSaveDataManager& Level(const EventTypeInfo& kind) {
        return Game->Get<gameplay::GameSaveRegistry>().GetManager(kind.Mode, "7/first");
    }
    void Wait(std::uint32_t seconds) {
        Game->App.Time().Advance(seconds);
        Game->App.Run(0.2);
    }

    struct : IEventScreens {
        bool OpenScreen(LiveEvent&, const ScreenRequest&) override { return true; }
        void Close(LiveEvent&) override {}
        void ClosePopup(LiveEvent&) override {}
        void RequestPopup() override {}
    } Screens;
    EventsSettings Settings;
    Types Here;
    std::optional<EventsHost> Host;
    std::optional<EventList> List;
};

MasterConfigEvent Offer(StartConditions::Conditions conditions = {}, std::uint32_t duration = Week) {
    MasterConfigEvent offer{.Meta = {.EventType = 108,
                                .EventId = 7,
                                .AnalyticsId = "lantern_road",
                                .DurationSec = duration,
                                .StartConditions = std::move(conditions)},
        .Awards = {{.AwardId = 1, .Value = 0}},
        .SpecificConfigData = {0}};
    for (const auto type : {Banner, Resources, Localization, Levels}) {
        offer.Packages.push_back({.PackageType = type, .PackageId = 1});
    }
    return offer;
}

/// What the player can see of it.
std::string Seen(const EventList& list) {
    LiveEvent* event = list.Find(7);
    if (!event) return "nothing";
    std::string seen;
    const auto add = [&](bool isSo, std::string_view word) {
        if (isSo) seen.append(seen.empty() ? "" : " ").append(word);
    };
    const auto popup = event->WaitingPopup();
    add(event->CanShowBanner(), "banner");
    add(event->CanOpenScreen() && event->CanShowFullUi(), "screen");
    add(popup == PopupTopic::Promo, "promo");
    add(popup == PopupTopic::Won, "won");
    add(popup == PopupTopic::Over, "over");
    return seen.empty() ? "hidden" : seen;
}

/// What is remembered of it.
std::string Remembered(const StoredEvents& events) {
    constexpr std::string_view places[] = {"cached ", "leaving ", "finished "};
    for (const EventRecord& event : events.Events) {
        return std::string(places[static_cast<int>(event.Place)]) +
               std::string(engine::NameOf<GeneralState>(event.GeneralState)) +
               (event.FinishReason == FinishReason::Complete     ? " won"
                   : event.FinishReason == FinishReason::Timeout ? " over"
                                                                 : "");
    }
    return "nothing";
}

std::uint64_t Flags(std::initializer_list<EventFlag> flags) {
    std::uint64_t sum = 0;
    for (const auto flag : flags) sum |= static_cast<std::uint64_t>(flag);
    return sum;
}

const std::uint64_t Begun = Flags({EventFlag::ConditionsPassed});
const std::uint64_t Looked = Begun | Flags({EventFlag::BannerShown});
const std::uint64_t Played = Looked | Flags({EventFlag::ScreenShown});
const std::uint64_t Told = Played | Flags({EventFlag::FinishPopupShown});
const Types All = {Banner, Resources, Localization, Levels};

TEST_F(Life, SaveTimeOfferAndPackagesDecideWhatThePlayerSees) {
    using enum GeneralState;
    const auto none = FinishReason::None, won = FinishReason::Complete;
    const struct {
        const char* Name;
        std::optional<GeneralState> State;  // none: the event is new
        std::uint64_t Flags;
        events::FinishReason Reason;
        double Began;  // days ago
        Types Here;
        bool IsOffered;
        // of map, postcard and preparation: what is seen, what is stored
        std::array<std::pair<const char*, const char*>, 3> Becomes;
    } cases[] = {
        {"new, and nothing has come",
            {},
            0,
            none,
            0,
            {},
            true,
            {{{"hidden", "cached Idle"}, {"hidden", "cached Idle"}, {"hidden", "cached Active"}}}},
        {"new, with its banner",
            {},
            0,
            none,
            0,
            {Banner},
            true,
            {{{"banner", "cached Active"}, {"hidden", "cached Idle"}, {"hidden", "cached Active"}}}},
        {"new, with all of it",
            {},
            0,
            none,
            0,
            All,
            true,
            {{{"banner screen promo", "cached Active"},
                {"banner screen promo", "cached Active"},
                {"banner screen promo", "cached Active"}}}},
        {"runs since yesterday",
            Active,
            Played,
            none,
            1,
            All,
            true,
            {{{"banner screen", "cached Active"},
                {"banner screen", "cached Active"},
                {"banner screen", "cached Active"}}}},
        {"runs, but its files are lost",
            Active,
            Played,
            none,
            1,
            {},
            true,
            {{{"hidden", "cached Active"}, {"hidden", "cached Active"}, {"hidden", "cached Active"}}}},
        {"its time ran out yesterday, and its banner had been seen",
            Active,
            Looked,
            none,
            8,
            All,
            true,
            {{{"banner screen over", "cached Finished over"},
                {"banner screen over", "cached Finished over"},
                {"banner screen over", "cached Finished over"}}}},
        {"its time ran out, and the player knows it only from cards after levels",
            Active,
            Begun | Flags({EventFlag::ScreenShown}),
            none,
            8,
            All,
            true,
            {{{"banner screen over", "cached Finished over"},
                {"banner screen over", "cached Finished over"},
                {"screen over", "cached Finished over"}}}},
        {"its time ran out, and nobody had seen it",
            Active,
            Begun,
            none,
            8,
            All,
            true,
            {{{"nothing", "finished Finished over"},
                {"nothing", "finished Finished over"},
                {"nothing", "finished Finished over"}}}},
        {"its time ran out, and its files are lost",
            Active,
            Played,
            none,
            8,
            {Banner},
            true,
            {{{"nothing", "finished Finished over"},
                {"nothing", "finished Finished over"},
                {"nothing", "finished Finished over"}}}},
        {"its time ran out three days ago",
            Active,
            Played,
            none,
            10,
            All,
            true,
            {{{"nothing", "finished Finished over"},
                {"nothing", "finished Finished over"},
                {"nothing", "finished Finished over"}}}},
        {"won, and not yet told",
            Finished,
            Played,
            won,
            3,
            All,
            true,
            {{{"banner screen won", "cached Finished won"},
                {"banner screen won", "cached Finished won"},
                {"banner screen won", "cached Finished won"}}}},
        {"runs, and isn't offered any more",
            Active,
            Played,
            none,
            1,
            All,
            false,
            {{{"nothing", "leaving Active"}, {"nothing", "leaving Active"}, {"nothing", "finished Active"}}}},
    };
    const engine::Date now = Game->App.Time().Utc;
    for (const auto& row : cases) {
        SCOPED_TRACE(row.Name);
        const auto becomes = row.Becomes.begin();
        for (const auto& info : {Map(), postcard::PostcardInfo(), Preparation()}) {
            SCOPED_TRACE(info.Name);
            Game->App.Time().Utc = now;
            MadeUpKind kind(info);
            kind.Stored.Version = info.Version;
            if (row.State) {
                kind.Stored.Events.push_back({.EventId = 7,
                    .StartDate = Now() - static_cast<std::uint32_t>(row.Began * Day),
                    .Duration = Week,
                    .GeneralState = *row.State,
                    .Flags = row.Flags,
                    .FinishReason = row.Reason,
                    .AnalyticsId = "lantern_road"});
            }
            Here = row.Here;
            Begin(kind, row.IsOffered ? std::vector{Offer()} : std::vector<MasterConfigEvent>());
            const auto& [seen, stored] = becomes[info.Id == 108 ? 0 : info.Id == 107 ? 1 : 2];
            EXPECT_EQ(Seen(*List), seen);
            EXPECT_EQ(Remembered(kind.Stored), stored);
            LiveEvent* event = List->Find(7);
            if (!event || !event->WaitingPopup() || event->CanShowBanner()) continue;
            event->PopupShown(PopupTopic::Over);
            event->PopupClosed(PopupTopic::Over);
            EXPECT_EQ(Seen(*List), "nothing") << "no banner has to leave first";
        }
    }
}

TEST_F(Life, BeginsOnceAllThatItsOfferAsksForIsSo) {
    using enum EventConditionType;
    const std::uint32_t now = Now();
    const auto of = [](EventConditionType type, std::uint32_t value) {
        return StartConditions::Conditions{{static_cast<std::uint32_t>(type), value}};
    };
    const auto wait = [this](std::uint32_t seconds) { return [this, seconds] { Wait(seconds); }; };
    const auto win = [this](std::uint32_t levels) { return [this, levels] { WinLevels(levels); }; };
    const struct {
        const char* Name;
        StartConditions::Conditions Conditions;
        std::function<void()> TooLittle, Enough;
        std::uint32_t Begins;  // 0: when all is so
    } cases[] = {
        {"a day on the player's clock", of(DateLocal, now + Day), wait(Day - 60), wait(61), now + Day},
        {"a moment that is the same everywhere",
            of(DateUtc, static_cast<std::uint32_t>(Game->App.Time().Utc.ToUnix()) + Day),
            wait(Day - 60),
            wait(61),
            now + Day},
        {"won levels", of(Levels, 20), win(19), win(20), 0},
        {"both, and one that this game doesn't know",
            {{1, now + Day}, {3, 20}, {77, 1}},
            wait(Day + 1),
            win(20),
            now + Day},
    };
    const engine::Date clock = Game->App.Time().Utc;
    Here = All;
    for (const auto& [name, conditions, tooLittle, enough, begins] : cases) {
        SCOPED_TRACE(name);
        Game->App.Time().Utc = clock;
        WinLevels(0);
        MadeUpKind kind(Map());
        Begin(kind, {Offer(conditions)});
        tooLittle();
        EXPECT_EQ(Remembered(kind.Stored), "cached Idle");
        enough();
        ASSERT_EQ(Remembered(kind.Stored), "cached Active");
        EXPECT_EQ(kind.Stored.Events.front().StartDate, begins ? begins : Now());
    }
}

TEST_F(Life, AClockThatWasAYearAheadKeepsNoEventForAYear) {
    const engine::Date now = Game->App.Time().Utc;
    Here = All;
    MadeUpKind kind(Map());
    const auto beginsAgain = [&](engine::Date clock) {
        Game->App.Time().Utc = clock;
        Begin(kind, {Offer()});
        return kind.Stored.Events.front().StartDate;
    };
    const std::uint32_t ahead = beginsAgain(now.AddDays(365));
    EXPECT_EQ(beginsAgain(engine::Date::Of(1969, 12, 31)), ahead) << "in America, clocks may begin in 1969";
    EXPECT_EQ(beginsAgain(now), ahead - 365 * Day);

    MadeUpKind waiting(Map());
    const MasterConfigEvent later = Offer({{static_cast<std::uint32_t>(EventConditionType::Days), 10}});
    for (const int daysAhead : {365, 0}) {
        Here = daysAhead > 0 ? Types() : All;  // the packages come once the clock is right
        Game->App.Time().Utc = now.AddDays(daysAhead);
        Begin(waiting, {later});
        EXPECT_EQ(Remembered(waiting.Stored), "cached Idle");
    }
    Wait(11 * Day);
    EXPECT_EQ(Remembered(waiting.Stored), "cached Active") << "it begins on its day, for a whole week";
}

/// An event that opens when one of these conditions is met.
MasterConfigEvent LockedOffer(StartConditions::Conditions conditions) {
    const GradualLaunchConfig lock{.Conditions = std::move(conditions), .Count = 1};
    const std::string bytes = core::WriteRecord(lock).ValueOr("");
    MasterConfigEvent offer = Offer();
    offer.SpecificConfigData.assign(bytes.begin(), bytes.end());
    return offer;
}

TEST_F(Life, ALockedEventIsSeenBeforeItOpens) {
    const auto lockedUntil = [](std::uint32_t levels) { return LockedOffer({{3, levels}, {4, 1000}}); };
    Here = All;
    MadeUpKind kind(Preparation());
    Begin(kind, {lockedUntil(10)});
    List->SetEvents({lockedUntil(20)});
    WinLevels(10);
    EXPECT_EQ(Seen(*List), "banner");
    EXPECT_EQ(List->Find(7)->Locked()->Done, 10);
    List->Find(7)->BannerShown("standard");
    const StoredEvents locked = kind.Stored;
    Host->Profile.SetLevelsCompleted(gameplay::GameMode::Default, 20);
    EXPECT_FALSE(List->Find(7)->IsCounting()) << "the level that opens it doesn't count";
    Wait(0);
    EXPECT_TRUE(List->Find(7)->IsCounting());
    EXPECT_EQ(Seen(*List), "banner screen promo");
    List->SetEvents({lockedUntil(30)});
    EXPECT_FALSE(List->Find(7)->Locked()) << "nobody is locked out of an event that they play";
    const StoredEvents open = kind.Stored;
    for (const EventFlag known : {EventFlag::PromoPopupShown, EventFlag::ScreenShown}) {
        kind.Stored = open;
        kind.Stored.Events.front().SetFlag(known);
        Begin(kind, {lockedUntil(30)});
        EXPECT_FALSE(List->Find(7)->Locked()) << "also after a restart, once they were invited or there";
    }

    WinLevels(10);
    kind.Stored = locked;
    Begin(kind, {lockedUntil(20)});
    EXPECT_EQ(Seen(*List), "banner");
    Wait(Week);
    EXPECT_EQ(Seen(*List), "nothing") << "nobody is thanked for what they couldn't play";
    kind.Stored = locked;
    Begin(kind, {lockedUntil(20)});
    EXPECT_EQ(Seen(*List), "nothing") << "also if it ended while they were away";
}

TEST_F(Life, TheGameMayCountWhatOpensALockedEvent) {
    constexpr std::uint32_t sessions = 4, stars = 50, unknown = 51;
    std::uint32_t count = 3;
    Host->Game.GetConditionCount = [&](std::uint32_t condition) {
        return condition == stars ? std::optional(count) : std::nullopt;
    };
    Here = All;
    MadeUpKind kind(Map());
    Begin(kind, {LockedOffer({{sessions, 1000}, {stars, 5}})});
    const auto missing = [this](std::uint32_t index) {
        const ConditionCount one = List->Find(7)->GetConditionCount(index);
        return std::array{one.ConditionId, one.Needed, one.Current};
    };
    EXPECT_EQ(missing(1), (std::array{stars, 5u, 3u}));
    EXPECT_EQ(missing(9), missing(0)) << "there are only two";
    EXPECT_EQ(missing(0)[0], sessions);
    for (const std::uint32_t now : {4u, 5u}) {
        count = now;
        List->Find(7)->OnConditionCountChanged();
        EXPECT_FALSE(List->Find(7)->IsCounting()) << "the level that opens it doesn't count";
        Wait(0);
        EXPECT_EQ(List->Find(7)->Locked().has_value(), now < 5);
    }
    EXPECT_EQ(Seen(*List), "banner screen promo");
    EXPECT_EQ(missing(1), (std::array{sessions, 1000u, 1000u})) << "an open event reads as complete";

    const auto isReported = [this] {
        return std::ranges::any_of(NewEvents(),
            [](const std::string& event) { return event.find("the event can't open") != event.npos; });
    };
    EXPECT_FALSE(isReported());
    MadeUpKind other(Map());
    Begin(other, {LockedOffer({{unknown, 1}})});
    EXPECT_TRUE(List->Find(7)->Locked());
    EXPECT_TRUE(isReported());
}

TEST_F(Life, AKindSaysHowLongThePlayerIsStillToldThatItIsOver) {
    Here = All;
    MadeUpKind kind(Map());
    kind.Info.TerminateAfter = 3600;
    Begin(kind, {Offer()});
    List->Find(7)->PopupShown(PopupTopic::Promo);
    Wait(Week);
    EXPECT_EQ(Seen(*List), "banner screen over");
    Wait(3600);
    EXPECT_EQ(Seen(*List), "nothing");
}

TEST_F(Life, AnOfferThatComesBackGoesOnOrBeginsAnewAsItsKindWants) {
    Here = All;
    for (const auto& info : {Map(), Preparation()}) {
        SCOPED_TRACE(info.Name);
        MadeUpKind kind(info);
        EXPECT_FALSE(EventList(kind.Info, *Host).WantsFreshOffers())
            << "a kind that is new ends no other event";
        Begin(kind, {Offer()});
        const std::uint32_t began = Now();
        EXPECT_EQ(EventList(kind.Info, *Host).Held().size(), 1u) << "also if the stored offers are lost";
        kind.Stored.Version = "1.0";
        EXPECT_TRUE(EventList(kind.Info, *Host).WantsFreshOffers()) << "this game can't use such old ones";
        Wait(Day);
        List->SetEvents({});
        EXPECT_EQ(Seen(*List), info.EndsWhenNotOffered ? "nothing" : "banner screen promo");
        Begin(kind, {});
        EXPECT_EQ(Remembered(kind.Stored), "finished Active") << "the next start clears it away";
        EXPECT_EQ(List->FinishedCount(false), info.EndsWhenNotOffered ? 0u : 1u);
        Level(info).Init("first", {}, 3);
        Begin(kind, {Offer()});
        ASSERT_EQ(Remembered(kind.Stored), "cached Active");
        EXPECT_EQ(kind.Stored.Events.front().StartDate == began, !info.EndsWhenNotOffered);
        EXPECT_EQ(Level(info).Model() == nullptr, info.EndsWhenNotOffered)
            << "the game may have died in a level when the event ended";
    }
}

TEST_F(Life, AWonEventLeavesOnceThePlayerWasToldUnlessItStaysUntilItsTimeIsOver) {
    Here = All;
    for (const bool stays : {false, true}) {
        SCOPED_TRACE(stays);
        MadeUpKind kind(Preparation());
        kind.Stays = stays;
        Begin(kind, {Offer()});
        LiveEvent& event = *List->Find(7);
        event.BannerShown("standard");
        event.OnLevel(LevelMoment::Won, {}, 10);
        event.OnLevel(LevelMoment::Won, {}, 10);
        EXPECT_EQ(Seen(*List), "banner screen won");
        EXPECT_EQ(List->Held().size(), 1u) << "the server goes on offering it until the player knows";
        event.PopupShown(PopupTopic::Won);
        EXPECT_TRUE(List->Held().empty());
        event.PopupClosed(PopupTopic::Won);
        EXPECT_EQ(event.CanShowBanner(), stays);
        if (stays) {
            kind.Won = 2;
            Begin(kind, {Offer()});
            EXPECT_EQ(Seen(*List), "banner screen") << "also after a restart, and nothing is told again";
            List->SetEvents({Offer({}, Week + Day)});
            Wait(Week);
            EXPECT_TRUE(List->Find(7)->CanShowBanner()) << "it is offered for longer now";
            Wait(Day);
            List->SetEvents({});
            ASSERT_TRUE(List->Find(7)) << "its end is reported when its banner has gone";
            EXPECT_FALSE(List->Find(7)->CanShowBanner());
        }
        List->Find(7)->BannerHidden();
        EXPECT_EQ(Remembered(kind.Stored), "finished Finished won");
        EXPECT_EQ(List->FinishedCount(false), 1u);
        EXPECT_EQ(List->FinishedCount(true), 0u) << "the next run wouldn't know";
    }

    MadeUpKind kind(Preparation());
    kind.Won = 2;
    Begin(kind, {Offer()});
    LiveEvent& event = *List->Find(7);
    EXPECT_EQ(Seen(*List), "banner screen won");
    bool hasBanner = true;
    event.Changed.Add(event, [&] { hasBanner = event.CanShowBanner(); });
    Wait(Week);
    EXPECT_FALSE(hasBanner) << "nobody had seen it, and its time is over";
}

TEST_F(Life, WhatIsOverStaysSoThoughItIsOfferedAgain) {
    Here = All;
    for (const auto& info : {Map(), Preparation()}) {
        SCOPED_TRACE(info.Name);
        MadeUpKind kind(info);
        Begin(kind, {Offer()});
        List->Find(7)->BannerShown("standard");
        Level(info).Init("first", {}, 3);
        // A preparation that was won before its time is over may come again.
        if (info.Id == 108) List->Find(7)->OnLevel(LevelMoment::Won, {}, 10);
        if (info.Id == 108) List->Find(7)->OnLevel(LevelMoment::Won, {}, 10);
        if (info.Id != 108) Wait(Week + 60);
        List->SetEvents({});
        if (LiveEvent* event = List->Find(7)) {
            event->PopupShown(PopupTopic::Won);
            event->PopupClosed(PopupTopic::Won);
            event->BannerHidden();
        }
        EXPECT_FALSE(Level(info).Model()) << "what was begun goes with it";
        List->SetEvents({Offer()});
        Wait(1);
        EXPECT_EQ(Seen(*List), "nothing");
    }
}

TEST_F(Life, TheLogTellsAnEventThatNobodyCouldPlayFromOneThatNobodyLookedAt) {
    Here = All;
    const EventRecord unseen{.EventId = 7,
        .StartDate = Now() - 8 * Day,
        .Duration = Week,
        .GeneralState = GeneralState::Active,
        .Flags = Begun,
        .AnalyticsId = "lantern_road"};
    EventRecord won = unseen;  // and the player was told; it stayed until its time was over
    won.GeneralState = GeneralState::Finished;
    won.FinishReason = FinishReason::Complete;
    won.Flags = Told;
    const struct {
        EventTypeInfo Kind;
        std::vector<EventRecord> Stored;
        const char *Reason, *State;
    } cases[] = {{Preparation(), {}, "skipped", "finished"},
        {Preparation(), {unseen}, "time", "finished"},
        {Preparation(), {won}, "win", "finished"},
        {Map(), {}, "time", "time_out"}};
    for (const auto& [info, stored, reason, state] : cases) {
        SCOPED_TRACE(std::string(info.Name) + " " + reason);
        MadeUpKind kind(info);
        kind.Stored.Version = info.Version;
        kind.Stored.Events.assign(stored.begin(), stored.end());
        NewEvents();
        Begin(kind, {Offer({{static_cast<std::uint32_t>(EventConditionType::DateLocal), Now() - 8 * Day}})});
        std::string log;
        for (const std::string& event : NewEvents()) {
            if (event.starts_with("lo_finish") || event.starts_with("lo_state")) log += event;
        }
        EXPECT_NE(log.find("reason=\"" + std::string(reason) + '"'), log.npos) << log;
        EXPECT_NE(log.find("state=\"" + std::string(state) + '"'), log.npos) << log;
    }
}

/// A garden party tells each piece of news once, also if the game is started again meanwhile.
TEST_F(Life, TheLogTellsOnceWhatAPartyWaitsFor) {
    Settings.Kinds = {{.Kind = "holiday", .Segment = 3}};
    Here = {Banner};
    MadeUpKind kind(Preparation());
    const MasterConfigEvent offer = Offer({{static_cast<std::uint32_t>(EventConditionType::Levels), 20}});
    const auto told = [&] {
        std::vector<std::string> states;
        for (const std::string& event : NewEvents()) {
            if (!event.starts_with("lo_state") || event.find(" uid=7 ") == event.npos) continue;
            const std::size_t from = event.find("message=");
            states.push_back(event.substr(from, event.find(' ', from) - from));
        }
        return engine::Join(states, " ");
    };
    NewEvents();
    Begin(kind, {offer});
    EXPECT_EQ(told(), R"(message="" message="wait_condition,download_packs,download_levels")");
    Begin(kind, {offer});
    EXPECT_EQ(told(), "");
    WinLevels(20);
    EXPECT_EQ(told(), R"(message="download_packs,download_levels")");
    EXPECT_EQ(kind.Begun->Segment, 3) << "it counts to the end, also if the game is killed right now";
    Begin(kind, {offer});
    EXPECT_EQ(told(), "");
}

/// The old log is gone by then, so the report would stand in the new player's log.
TEST_F(Life, DeletedDataReportsNoEndOfAnEvent) {
    Here = All;
    for (const EventTypeInfo& info : {Preparation(), Map()}) {
        SCOPED_TRACE(info.Name);
        MadeUpKind kind(info);
        Begin(kind, {Offer()});
        EXPECT_EQ(Remembered(kind.Stored), "cached Active");
        NewEvents();
        List->Finished.Add(*List, [](LiveEvent&) { ADD_FAILURE() << "other features hear of an end"; });
        List->Forget();
        EXPECT_EQ(NewEvents(), std::vector<std::string>());
    }
}

/// Once each, in the words of its kind.
TEST_F(Life, TheLogTellsWhatAFaultyOfferLacks) {
    MasterConfigEvent noPictures = Offer(), noAwards = Offer();
    std::erase_if(noPictures.Packages, [](const auto& package) { return package.PackageType == Resources; });
    noAwards.Awards.clear();
    const struct {
        EventTypeInfo Kind;
        MasterConfigEvent Offer;
        const char* Told;
    } cases[] = {{Preparation(), noPictures, "event_id:7 package:Resources - package is null"},
        {Preparation(), noAwards, "Awards are null. EventId: 7"},
        {Map(), noAwards, "awards are null. ev id: 7"}};
    for (const auto& [info, offer, told] : cases) {
        SCOPED_TRACE(told);
        MadeUpKind kind(info);
        NewEvents();
        Begin(kind, {offer});
        std::string log;
        int reports = 0;
        for (const std::string& event : NewEvents()) {
            if (event.starts_with("game_handled_exception")) log += event, ++reports;
        }
        EXPECT_NE(log.find(told), log.npos) << log;
        EXPECT_EQ(reports, 1) << log;
    }
}

TEST_F(Life, EndsByTheClockOfThePlaceWhereThePlayerIs) {
    Here = All;
    const engine::Duration home = Game->App.Time().Offset;
    for (const int hours : {-8, 3}) {
        SCOPED_TRACE(hours);
        MadeUpKind kind(Map());
        Begin(kind, {Offer({}, Day)});
        List->Find(7)->ScreenOpened();
        List->Find(7)->ScreenClosed();
        Game->App.Time().Offset = home + engine::Duration::Hours(hours);
        Wait(static_cast<std::uint32_t>((24 - hours) * 3600 - 600));
        EXPECT_EQ(Remembered(kind.Stored), "cached Active");
        Wait(600);
        EXPECT_EQ(Remembered(kind.Stored), "cached Finished over");
        Game->App.Time().Offset = home;
    }
}

}  // namespace
}  // namespace events
