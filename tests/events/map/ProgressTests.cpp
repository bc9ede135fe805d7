#include "awards/state/AwardsManager.h"
#include "events/core/gallery/SampleEvent.h"
#include "events/core/life/EventList.h"
#include "events/core/life/StagesBalance.h"
#include "events/map/MapEvent.h"
#include "events/map/MapProgress.h"
#include "gameplay/records/GameProfileManager.h"
#include "platform/native/IQuellAppController.h"
#include "platform/packed/HashValue.h"
#include "tests/FeatureTest.h"

#include <numeric>

namespace events::map {

namespace {

/// A package whose levels lead to this: stages of these lengths, each with its award.
class LevelFiles final : public LevelsPackage {
public:
    void Set(const std::string& name, const std::vector<std::uint32_t>& stages, std::uint32_t hintsAt = 0) {
        StagesBalance balance;
        std::uint32_t level = 0;
        for (const std::uint32_t count : stages) {
            auto& stage = balance.Stages.emplace_back();
            for (std::uint32_t i = 0; i < count; ++i) {
                StagesBalance::Level one;
                one.LevelId = "level" + std::to_string(level++);
                stage.Levels.push_back(one);
            }
            const auto number = static_cast<std::uint32_t>(balance.Awards.size());
            balance.Awards.push_back({.AwardValue = number, .Level = level});
        }
        if (hintsAt > 0) balance.Rewards = {{EventsRewardType::Hints, hintsAt, 2}};
        _files[name] = core::WriteRecord(balance).ValueOr("");
    }
    void Break(const std::string& name) { _files[name].resize(20); }

    std::optional<std::string> Read(std::uint32_t hash) const override {
        for (const auto& [name, bytes] : _files) {
            if (platform::HashValue::Hash(name) == hash) return bytes;
        }
        return std::nullopt;
    }

private:
    std::map<std::string, std::string> _files;
};

/// All packages of the event are there from the start.
class Packages final : public EventPackages {
public:
    explicit Packages(const LevelFiles& levels) : _levels(levels) {}

    void Start() override {}
    void Offer(const PackageList&) override {}
    void Open() override {
        _isOpen = true;
        for (const auto type : {EventPackageType::Banner,
                 EventPackageType::Resources,
                 EventPackageType::Localization,
                 EventPackageType::Levels}) {
            Ready.Raise(type);
        }
    }
    void Hurry() override {}
    void Remove() override {}
    bool IsDownloaded(EventPackageType) const override { return true; }
    bool IsDownloaded() const override { return true; }
    bool IsReady(EventPackageType) const override { return _isOpen; }
    bool IsReady() const override { return _isOpen; }
    bool IsBusy() const override { return false; }
    std::optional<PackageCallbackReason> Trouble() const override { return std::nullopt; }
    bool IsHaveSpaceToDownload() const override { return true; }
    const EventContent& Content() const override { return _content; }
    const LevelsPackage* Levels() const override { return _isOpen ? &_levels : nullptr; }
    void ReDownload(EventPackageType, const std::string&) override {}

private:
    const LevelFiles& _levels;
    SampleEvent _content{"lantern_road"};
    bool _isOpen = false;
};

struct GameLevels final : IEventsAdapterLevels {
    std::uint32_t CompletedLevelsCount() const override { return 0; }
    void RequestLevelStart(const EventPlayRequest& request) override { Asked = request; }
    EventPlayRequest Asked;
};

/// One map event in the real game, from its offer on.
class MapEventTest : public FeatureTest {
protected:
    void Begin() {
        _events.reset();
        Game ? Restart() : Start();
        Settle();
        _host.emplace(EventsHost{.Settings = _settings,
            .Storage = Game->Get<core::LocalStorage>(),
            .App = Game->Get<platform::IQuellAppController>(),
            .Profile = Game->Get<gameplay::GameProfileManager>(),
            .Levels = _game,
            .OpenPackages = [this](auto&&...) { return std::make_unique<Packages>(_levels); },
            .RemovePackages = [](const EventPackagesData&) {}});
        _events.emplace(_kind, *_host);
        MasterConfigEvent offer{.Meta = {108, 7, 1, "road", 7 * 24 * 3600, {}}};
        for (std::uint32_t type = 1; type <= 4; ++type) {
            offer.Packages.push_back({static_cast<EventPackageType>(type), type, 1, 1, "url", 0});
        }
        offer.Awards = {{501, 0}, {502, 1}, {503, 2}};
        _events->SetEvents({offer});
    }
    ~MapEventTest() override { _events.reset(); }

    LiveEvent& Event() { return *_events->Find(7); }
    MapProgress& Progress() { return static_cast<MapProgress&>(Event().Progress()); }
    void Win(int levels) {
        for (int i = 0; i < levels; ++i) {
            const auto level = Progress().NextLevel();
            ASSERT_TRUE(level);
            Event().OnLevel(LevelMoment::Won, *level, 30);
        }
    }
    /// "2/3 level5 stage award502 hints": where the player stands, and what the screen has to tell.
    std::string Now() {
        const EventPosition position = Progress().Position();
        const UnseenStep step = Progress().Unseen();
        const auto next = Progress().NextLevel();
        return std::to_string(position.Stage + 1) + "/" + std::to_string(position.Stages) + " " +
               (next ? next->LevelId : "complete") + (step.IsStageChange ? " stage" : "") +
               (step.Award ? " award" + std::to_string(*step.Award) : "") +
               (step.Rewards.empty() ? "" : " hints") + (step.HasStep ? "" : " seen");
    }

    LevelFiles _levels;
    GameLevels _game;
    EventsSettings _settings;
    MapEvent _kind;
    std::optional<EventsHost> _host;
    std::optional<EventList> _events;
};

}  // namespace

TEST_F(MapEventTest, LevelsAreWonInOrderAndWhatTheyGiveIsThereAtOnce) {
    _levels.Set("map_simple_balance", {2, 3, 1}, 3);
    Begin();
    EXPECT_EQ(Now(), "1/3 level0 seen");
    const auto hints = Game->Get<gameplay::GameProfileManager>().HintsCount();
    const struct {
        const char* Name;
        int Wins;
        const char* Then;
    } cases[] = {
        {"a level that brings nothing", 1, "1/3 level1"},
        {"the end of a stage", 1, "2/3 level2 stage award501"},
        {"a reward on the way", 1, "2/3 level3 hints"},
        {"to the last stage, which has a single level", 2, "3/3 level5 stage award502"},
        {"all of it: no stage turns any more", 1, "3/3 complete award503"},
    };
    for (const auto& [name, wins, then] : cases) {
        SCOPED_TRACE(name);
        Win(wins);
        EXPECT_EQ(Now(), then);
        Begin();  // also after the game was closed before anybody saw it
        EXPECT_EQ(Now(), then);
    }
    EXPECT_EQ(Game->Get<gameplay::GameProfileManager>().HintsCount(), hints + 2);
    EXPECT_EQ(Event().FinishReason(), FinishReason::Complete);
    EXPECT_EQ(Progress().State().CurrentLevel(), 5u);
    Progress().ApplyWatchedStep();
    EXPECT_EQ(Now(), "3/3 complete seen");
}

TEST_F(MapEventTest, AnotherBalanceLeavesThePlayerWhereTheyStood) {
    const struct {
        const char* Name;
        std::vector<std::uint32_t> Stages;
        const char* Then;
    } cases[] = {
        {"shorter stages", {2, 2, 4}, "3/3 level4 seen"},
        {"a single stage", {9}, "1/1 level4 seen"},
        {"as many levels as were won", {4}, "1/1 complete seen"},
    };
    for (const auto& [name, stages, then] : cases) {
        SCOPED_TRACE(name);
        _levels.Set("map_simple_balance", {5, 5});
        Begin();
        Win(4);
        Progress().ApplyWatchedStep();
        _levels.Set("map_simple_balance", stages);
        Begin();
        EXPECT_EQ(Now(), then);
        Game->Get<core::LocalStorage>().RemoveUserData();
    }
}

TEST_F(MapEventTest, PlayersOfASegmentHaveTheirOwnRoadIfThereIsOne) {
    _settings.Kinds = {{.Kind = "map", .Segment = 3}};
    _levels.Set("map_simple_balance", {4});
    _levels.Set("map_simple_balance_3", {6});
    Begin();
    EXPECT_EQ(Progress().Position().Levels, 6u);
    EXPECT_EQ(Event().Segment(), 3);
    _levels.Break("map_simple_balance_3");
    Begin();
    EXPECT_EQ(Progress().Position().Levels, 4u);
    EXPECT_EQ(Event().Segment(), 0);
}

TEST_F(MapEventTest, HowFarALevelCameIsKept) {
    _levels.Set("map_simple_balance", {4});
    Begin();
    EventPlayRequest level = *Progress().NextLevel();
    for (const auto& [told, kept] : {std::pair{0.4f, 0.4f}, {1.5f, 1.0f}, {-0.2f, 0.0f}, {0.7f, 0.7f}}) {
        level.Progress = told;
        Event().OnLevel(LevelMoment::Moved, level, 0);
        EXPECT_EQ(Progress().State().Progress, kept);
    }
    Begin();
    EXPECT_EQ(Progress().NextLevel()->Progress, 0.7f);
    Event().OnLevel(LevelMoment::Lost, level, 9);
    EXPECT_EQ(Progress().State().Progress, 0);
}

}  // namespace events::map
