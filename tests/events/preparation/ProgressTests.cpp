#include "core/data/ApplicationUtils.h"
#include "events/core/life/EventTime.h"
#include "events/core/packages/VariantsTable.h"
#include "events/preparation/PreparationEvent.h"
#include "events/preparation/PreparationProgress.h"
#include "tests/core/serializer/Hex.h"
#include "tests/events/EventKindTest.h"

#include <algorithm>
#include <fstream>

namespace events::preparation {

namespace {

class PreparationEventTest : public EventKindTest<PreparationProgress> {
protected:
    PreparationEventTest() : EventKindTest(PreparationInfo(), "garden_party") {
        // An empty file leaves the game without its own events: it would end this one, which nobody offers.
        Assets = _noEvents.Path();
        std::filesystem::create_directory(Assets / "events");
        std::ofstream(Assets / "events" / "settings.xml").flush();
        Put(LevelsMode::Default);
    }

    void Put(LevelsMode mode, FinishEventMode finish = FinishEventMode::Default) {
        _levels.Put("balance", *core::WriteRecord(EventBalance{mode, finish}));
        const SegmentBalance segment{.StartItemIds = {},
            .Levels = {{"a", 0, {}, {1}, {}}, {"b", 0, {}, {}, {}}, {"c", 0, {}, {2}, {}}},
            .Steps = {{{}, {1}, {}, 10}, {{}, {2}, {}, 20}}};
        _levels.Put("segment0", *core::WriteRecord(segment));
    }
    void Win(int levels = 1) {
        for (; levels > 0; --levels) Event().OnLevel(LevelMoment::Won, *Progress().NextLevel(), 30);
    }
    /// "2/2 1/3 +2": the step, the progress, and how many steps the screen has to show.
    std::string Now() {
        const EventPosition now = Progress().Position();
        return std::to_string(now.Stage + 1) + "/" + std::to_string(now.Stages) + " " +
               std::to_string(now.LevelsWon) + "/" + std::to_string(now.Levels) + " +" +
               std::to_string(Progress().State().NewSteps().size()) + (now.IsComplete ? " won" : "");
    }
    /// The record of an event that began a minute ago and lasts a week.
    static EventPersistantData BegunBefore() {
        EventPersistantData event;
        event.State = PreparationEventState::Active;
        event.StartTime = events::Now() - 60;
        event.FinishTime = event.StartTime + 7 * 24 * 3600;
        return event;
    }
    /// What a game of another version has left of event 7.
    bool Store(const EventsPersistantData& common,
        const EventPersistantData& event,
        const EventPackagesPersistantData& packages) {
        const auto write = [this](const char* name, const auto& record) {
            return engine::Files().Write(Folder() / name, *core::WriteRecord(record)).Ok();
        };
        return write("common_data", common) && write("events/7", event) &&
               write("events/event_packages/7", packages);
    }
    engine::Path Folder() {
        return core::ApplicationUtils::OpsSaveDirectory() / "com.quellmoor.event.preparation";
    }

private:
    TempFolder _noEvents;
};

}  // namespace

TEST_F(PreparationEventTest, LevelsFillTheFieldAndTheLastWins) {
    Begin();
    const struct {
        std::function<void()> Play;
        const char* Then;
    } cases[] = {
        {[] {}, "1/2 0/3 +0"},
        {[this] { Win(); }, "2/2 1/3 +1"},
        {[this] { Progress().StepShown(0); }, "2/2 1/3 +0"},
        {[this] { Win(); }, "2/2 2/3 +0"},
        {[this] { Win(); }, "2/2 3/3 +1 won"},
    };
    for (const auto& [play, then] : cases) {
        SCOPED_TRACE(then);
        play();
        EXPECT_EQ(Now(), then);
        Begin();  // also after the game was closed
        EXPECT_EQ(Now(), then);
    }
    EXPECT_EQ(Event().FinishReason(), FinishReason::Complete);
    EXPECT_FALSE(Progress().NextLevel());

    std::uint32_t told = 0;
    _events->Finished.Add(Event(), [&](LiveEvent& event) { told = event.Progress().Position().LevelsWon; });
    Event().PopupShown(PopupTopic::Won);
    Event().PopupClosed(PopupTopic::Won);
    EXPECT_EQ(told, 3u) << "whoever hears of the end can still read the progress";
}

TEST_F(PreparationEventTest, ALongerBalanceKeepsTheNumberOfWonLevels) {
    Begin();
    Win();
    Progress().StepShown(0);
    Event().OnLevel(LevelMoment::Moved, {.Progress = 0.5f}, 0);
    const SegmentBalance longer{.StartItemIds = {},
        .Levels = {{"a", 0, {}, {}, {}}, {"d", 0, {}, {1}, {}}, {"b", 0, {}, {}, {}}, {"c", 0, {}, {2}, {}}},
        .Steps = {}};
    _levels.Put("segment0", *core::WriteRecord(longer));
    for (const char* run : {"the first", "the next"}) {
        SCOPED_TRACE(run);
        Begin();
        EXPECT_EQ(Now(), "1/2 1/4 +0");
        EXPECT_EQ(Progress().NextLevel()->LevelId, "d");
        EXPECT_EQ(Progress().NextLevel()->Progress, 0);
    }
}

/// Each variant of the game has its own balance, and the event its own progress in it.
TEST_F(PreparationEventTest, FollowsTheVariantOfTheGame) {
    _levels.Put("variants_table", *VariantsTable::Write({{3, 2}}));
    _levels.Put("balance_2", *core::WriteRecord(EventBalance{LevelsMode::Default, FinishEventMode::Default}));
    const SegmentBalance other{.StartItemIds = {}, .Levels = {{"d", 0, {}, {1}, {}}}, .Steps = {}};
    _levels.Put("segment_2_0", *core::WriteRecord(other));
    Begin();
    std::uint32_t variant = 0;
    _host->Game.GetActiveVariant = [&](std::uint32_t kind, const EventKindSettings&) {
        return kind == 101 ? variant : 0;
    };
    Win();
    const struct {
        std::uint32_t Variant;
        const char* Then;
    } cases[] = {{3, "1/1 0/1 +0"}, {0, "2/2 1/3 +1"}, {3, "1/1 0/1 +0"}};
    for (const auto& [now, then] : cases) {
        SCOPED_TRACE(now);
        variant = now;
        Event().OnActiveVariantsChanged();
        EXPECT_EQ(Now(), then);
    }
    Win();
    variant = 0;
    Event().OnActiveVariantsChanged();
    EXPECT_EQ(Now(), "1/1 1/1 +1 won") << "a won event keeps its balance";
}

TEST_F(PreparationEventTest, AnyLevelOrEachArrowMayCount) {
    _settings.Kinds = {{.Kind = "holiday", .ReportsAnyLevels = true}};
    Put(LevelsMode::AnyLevel);
    Begin();
    NewEvents();
    Progress().OnAnyLevel(LevelMoment::Won, {});
    EXPECT_NE(NewEvents().at(0).find("level_num=1 "), std::string::npos);
    Progress().OnAnyLevel(LevelMoment::Lost, {});
    Progress().OnPoints({}, 5);
    EXPECT_EQ(Now(), "2/2 1/3 +1");
    EXPECT_EQ(Progress().NextLevel()->LevelMode, EventLevelMode::Any);

    // A running event keeps what counts in it, whatever a newer balance says.
    Put(LevelsMode::ScorePoints);
    Begin();
    EXPECT_EQ(Now(), "2/2 1/3 +1");
}

/// The makers see how players find into an event, whatever counts in it.
TEST_F(PreparationEventTest, LevelsThatCountAreFirstSteps) {
    for (const LevelsMode mode : {LevelsMode::AnyLevel, LevelsMode::ScorePoints}) {
        Put(mode);
        Begin();
        NewEvents();
        for (const auto moment : {LevelMoment::Started, LevelMoment::Won, LevelMoment::Won}) {
            Progress().OnAnyLevel(moment, {});
        }
        std::string steps;
        for (const std::string& event : NewEvents()) {
            const auto step = event.find(" step=\"");
            if (event.starts_with("lo_onboarding") && step != event.npos) steps += event.substr(step + 7, 1);
        }
        EXPECT_EQ(steps, "45");
        Game->Get<core::LocalStorage>().RemoveUserData();
    }
}

TEST_F(PreparationEventTest, PointsMayPassSeveralStepsAtOnce) {
    Put(LevelsMode::ScorePoints, FinishEventMode::ByTime);
    Begin();
    Progress().OnPoints({}, 9);
    EXPECT_EQ(Now(), "1/2 9/30 +0");
    NewEvents();
    Progress().OnPoints({}, 100);
    EXPECT_EQ(Now(), "2/2 30/30 +2 won");
    const auto isMessage = [](const std::string& event) { return event.starts_with("lo_widget"); };
    EXPECT_EQ(std::ranges::count_if(NewEvents(), isMessage), 1) << "the other gift is told after this one";
    EXPECT_TRUE(Progress().StaysWhenWon());
    for (const int messages : {1, 0}) {
        Settle();
        Progress().OnPoints({}, 1);
        EXPECT_EQ(std::ranges::count_if(NewEvents(), isMessage), messages) << "each gift is told once";
    }

    Event().PopupShown(PopupTopic::Won);
    Begin();
    NewEvents();
    Progress().OnPoints({}, 1);
    EXPECT_EQ(std::ranges::count_if(NewEvents(), isMessage), 0) << "the player knows that all is won";
}

TEST_F(PreparationEventTest, AShorterBalanceIsWonByWhoHasEnoughPoints) {
    Put(LevelsMode::ScorePoints);
    Begin();
    Progress().OnPoints({.IsSolved = true}, 25);
    Progress().ShownOnCard();
    const SegmentBalance shorter{
        .StartItemIds = {}, .Levels = {}, .Steps = {{{}, {1}, {}, 10}, {{}, {2}, {}, 5}}};
    _levels.Put("segment0", *core::WriteRecord(shorter));
    Begin();
    EXPECT_EQ(Now(), "2/2 15/15 +2 won");
    EXPECT_EQ(Progress().OnCard().Progress, 5) << "of 5, though the last card said 15 of 20";
}

TEST_F(PreparationEventTest, AGiftOfALevelsLastArrowIsLeftToTheCardAfterIt) {
    Put(LevelsMode::ScorePoints);
    Begin();
    Progress().OnPoints({}, 10);
    EXPECT_FALSE(Progress().IsNewOnCard()) << "it was told over the board";
    Progress().OnPoints({.IsSolved = true}, 20);
    EXPECT_TRUE(Progress().IsNewOnCard());
}

TEST_F(PreparationEventTest, TheCardAfterALevelTellsItsNewsOnce) {
    Begin();
    Win();
    Progress().StepShown(0);
    EXPECT_FALSE(Progress().IsNewOnCard()) << "the gift was opened on the event's screen";
    Win();
    Begin();
    ASSERT_TRUE(Progress().IsNewOnCard());
    EXPECT_EQ(Progress().OnCard().Next, 1);
    EXPECT_EQ(Progress().OnCard().Target, 2);
    Progress().ShownOnCard();
    Begin();
    EXPECT_FALSE(Progress().IsNewOnCard());
    EXPECT_EQ(Progress().OnCard().Progress, 1);
}

/// The game may be closed while the popup is still open.
TEST_F(PreparationEventTest, OnceThePlayerKnowsOfTheWinTheEventIsGone) {
    Begin();
    Event().BannerShown("standard");
    Win(3);
    Event().PopupShown(PopupTopic::Won);
    Begin();
    EXPECT_EQ(_events->Find(7), nullptr);
}

TEST_F(PreparationEventTest, OneThatLeavesInTimeCanStillBeVisited) {
    Put(LevelsMode::Default, FinishEventMode::ByTime);
    Begin();
    Event().BannerShown("standard");
    Win(3);
    Event().PopupShown(PopupTopic::Won);
    Begin();
    ASSERT_NE(_events->Find(7), nullptr);
    EXPECT_TRUE(Event().CanOpenScreen());

    Progress().StepShown(2);
    const SegmentBalance longer{.StartItemIds = {},
        .Levels = {{"a", 0, {}, {1}, {}}, {"b", 0, {}, {}, {}}, {"d", 0, {}, {}, {}}, {"c", 0, {}, {2}, {}}},
        .Steps = {}};
    _levels.Put("segment0", *core::WriteRecord(longer));
    Begin();
    EXPECT_EQ(Progress().State().OpenedItems().size(), 2u) << "nothing has vanished";
}

TEST_F(PreparationEventTest, ACardComesUntilThePlayerKnowsHowItEnded) {
    Begin();
    EXPECT_TRUE(Progress().MayShowCard());
    Win(3);
    EXPECT_TRUE(Progress().MayShowCard());
    Progress().ShownOnCard();
    EXPECT_FALSE(Progress().MayShowCard());
}

/// Older games knew the level by its id, kept each record in a plain file, and the mode of the levels beside
/// the packages.
TEST_F(PreparationEventTest, OldGamesGoOn) {
    Start();
    EventPackagesPersistantData packages;
    packages.Flags =
        EventPackagesPersistantData::IsBalanceSet | EventPackagesPersistantData::NeedCustomActionSheet;
    packages.Balance.LevelsMode = LevelsMode::AnyLevel;
    EventPersistantData event = BegunBefore();
    event.CurrentLevelId = "c";
    event.LastAwardedLevelId = "a";
    EventsPersistantData common;
    common.Version = "2.7.0";
    common.CachedEvents = {{7, PreparationEventState::Active}, {7, PreparationEventState::FullyFinished}};
    ASSERT_TRUE(Store(common, event, packages));
    for (const char* run : {"the first", "the next"}) {
        SCOPED_TRACE(run);
        Begin();
        EXPECT_EQ(Event().State(), GeneralState::Active);
        EXPECT_EQ(Now(), "2/2 2/3 +0");
        EXPECT_EQ(Progress().LevelMode(), EventLevelMode::Any);
        const auto saved = PreparationFiles(Game->Get<core::LocalStorage>()).Of(7).Packages->Flags;
        EXPECT_EQ(saved & EventPackagesPersistantData::NeedCustomActionSheet, 0u)
            << "its new package has no colors for the sheet";
    }
}

/// The makers have taken it back while the game was closed.
TEST_F(PreparationEventTest, OneThatIsOfferedAgainBeginsAnew) {
    Begin();
    Win(3);
    NewEvents();
    _events.emplace(_kind, *_host);
    _events->SetEvents({});
    EXPECT_TRUE(NewEvents().at(0).starts_with(R"(lo_state state="disappeared" id="garden_party")"));
    Begin();
    ASSERT_NE(_events->Find(7), nullptr);
    EXPECT_EQ(Now(), "1/2 0/3 +0");
}

/// Otherwise it would be shown or reported again.
TEST_F(PreparationEventTest, WhatThePlayerHasSeenIsKnownAfterARestart) {
    using enum EventFlag;
    constexpr EventFlag seen[] = {BannerShown, PromoPopupShown, ScreenShown, ProgressCardShown};
    Begin();
    for (const EventFlag each : seen) Event().Note(each);
    Begin();
    for (const EventFlag each : seen) EXPECT_TRUE(Event().Has(each)) << static_cast<std::uint64_t>(each);
}

TEST_F(PreparationEventTest, KeepsItsTimeIfTheListOfEventsIsLost) {
    Start();
    const EventPersistantData event = BegunBefore();
    ASSERT_TRUE(Store({}, event, {}));
    NewEvents();
    Begin();
    EXPECT_EQ(Event().StartDate(), event.StartTime);
    for (const std::string& told : NewEvents()) EXPECT_EQ(told.find("state=\"new\""), told.npos);
}

TEST_F(PreparationEventTest, TheLogTellsThePointsOfOneThatEndedWhileTheGameWasClosed) {
    Start();
    EventPersistantData event;
    event.State = PreparationEventState::Active;
    event.StartTime = 1;
    event.FinishTime = 2;
    event.EventProgress = 12;
    event.LevelsMode = LevelsMode::ScorePoints;
    event.IsLevelsModeSet = true;
    ASSERT_TRUE(Store({.CachedEvents = {{7, PreparationEventState::Active}}}, event, {}));
    NewEvents();
    Begin();
    EXPECT_EQ(std::ranges::count_if(NewEvents(),
                  [](const std::string& told) { return told.find("score_earned=12") != told.npos; }),
        1);
}

/// The player had a newer game before, which counted something that this one doesn't know.
TEST_F(PreparationEventTest, AModeOfALaterGameCountsLevels) {
    Start();
    EventPersistantData event = BegunBefore();
    event.LevelsMode = static_cast<LevelsMode>(3);
    event.IsLevelsModeSet = true;
    EventPackagesPersistantData packages;
    packages.Flags = EventPackagesPersistantData::IsLevelsModeMigrated;
    EventsPersistantData common;
    common.CachedEvents = {{7, PreparationEventState::Active}, {8, static_cast<PreparationEventState>(9)}};
    ASSERT_TRUE(Store(common, event, packages));
    Begin();
    EXPECT_EQ(Event().State(), GeneralState::Active);
    EXPECT_EQ(Progress().LevelMode(), EventLevelMode::Self);
    EXPECT_EQ(Progress().Additions().at(0).second.Json(), "\"unique_levels\"");
    Win();
    EXPECT_EQ(Now(), "2/2 1/3 +1");
    EXPECT_FALSE(_events->Find(8)) << "a state that comes after the end";
    _events->Forget();
    EXPECT_TRUE(PreparationFiles(Game->Get<core::LocalStorage>()).Common->CachedEvents.empty());
}

/// A balance that can't serve the mode in which an older game began is a broken package, not the game's end.
TEST_F(PreparationEventTest, AModeThatTheBalanceNoLongerHasStopsNothing) {
    Start();
    EventPersistantData event = BegunBefore();
    EventsPersistantData common;
    common.CachedEvents = {{7, PreparationEventState::Active}};
    EventPackagesPersistantData packages;
    packages.Flags = EventPackagesPersistantData::IsBalanceSet;
    packages.Balance.LevelsMode = LevelsMode::ScorePoints;
    ASSERT_TRUE(Store(common, event, packages));
    SegmentBalance levelsOnly{.StartItemIds = {}, .Levels = {{"a", 0, {}, {1}, {}}}, .Steps = {}};
    _levels.Put("segment0", *core::WriteRecord(levelsOnly));
    Begin();
    EXPECT_FALSE(Event().CanShowFullUi());
}

/// Games that are out read and write these very bytes.
TEST(PreparationRecords, KeepTheirForm) {
    EventsPersistantData common;
    common.CachedEvents = {{9, PreparationEventState::Finished}};
    common.Version = "2.7.1";
    EXPECT_EQ(core::WriteRecord(common).ValueOr(""),
        FromHex("01 0200 0100 13000000 1300 26000000 18000000"
                " 02 05 01C8 02D204 03C8 04D0 05CF  04 02 01CD 02C9"
                " 02 00 0100 09000000 04 00 0500 322E372E31 0000000000000000"));
    constexpr std::size_t head = 19;
    const std::string fields =
        FromHex("03 15 01C9 02CD 03CD 04C8 05D5 06D0 07D0 08CD 09CD 0AC8 0BC8 0CCC 0DCC"
                " 0ECF 0FD2CD 10CD 11CD 12D3CD05 13CC 14C9 15C8"
                " 05 07 01D0 03CC 04CC 05D5 06CC 07C9 08C8 03");
    EXPECT_EQ(core::WriteRecord(EventPersistantData()).ValueOr("").substr(head, fields.size()), fields);
}

}  // namespace events::preparation
