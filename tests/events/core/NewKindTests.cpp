#include "core/container/ContextBase.h"
#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "events/core/api/EventsController.h"
#include "events/core/reports/EventNotificationIntent.h"
#include "events/core/reports/EventReminders.h"
#include "events/core/ui/EventTutorial.h"
#include "events/map/MapEvent.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "services/features/ScreensToOpen.h"
#include "tests/FeatureTest.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <any>
#include <filesystem>
#include <fstream>
#include <functional>

namespace events {
namespace {

/// What an event of the new kind has heard and done.
struct Noted {
    std::string Won;
    std::function<void()> OpenWinScreen;
    std::string Opened;
};

struct FireworksProgress final : EventProgress {
    FireworksProgress(LiveEvent& event, Noted& noted) : EventProgress(event), All(noted) {}

    std::optional<std::uint8_t> Use(const LevelsPackage&, std::uint8_t segment) override { return segment; }
    void OnLevel(LevelMoment, const EventPlayRequest&, std::uint32_t) override {}
    void OnAnyLevel(LevelMoment moment, const AnyLevel& level) override {
        if (moment != LevelMoment::Won) return;
        All.Won = engine::NameOf(level.Mode);
        for (const auto& [name, count] : level.Boosters) All.Won += " " + name + count;
        if (const auto* data = std::any_cast<std::string>(&level.Data)) All.Won += " " + *data;
    }
    void ClearLevels() override {}
    EventPosition Position() const override { return {.Stages = 1, .Levels = 1}; }
    std::uint32_t Onboarding() const override { return 0; }
    void SetOnboarding(std::uint32_t) override {}
    bool PlayBeforeWin(const std::function<void()>& done) override {
        All.OpenWinScreen = done;
        return true;
    }
    bool OpenScreen(const ScreenRequest&) override { return false; }
    CardReport ReportOnCard() const override { return {}; }

    Noted& All;
};

/// A kind of events that another build may have. Its only event has the packages of the map that ships.
class NewKind : public FeatureTest {
protected:
    NewKind() : _kind(map::MapInfo()) {
        Assets = engine::Path(Data()) / "assets";
        std::filesystem::create_directories(Assets / "standins");
        std::ofstream(Assets / "standins/ConfigPlugin.json")
            << R"({"config": {"events_map_simple_enabled": 0}})";
        Start();
        EXPECT_EQ(Play("server /liveops now lantern_road"), "");
        _kind.Switch = "events_fireworks_enabled";
        _kind.OpenStore = [this](core::LocalStorage&) { return std::make_unique<Store>(_noted); };
        _kind.OpenFromReminder = [this](const EventNotificationIntent& reminder) {
            _noted.Opened = reminder.EventId ? "event " + std::to_string(*reminder.EventId) : reminder.Data;
            return true;
        };
        _events = &_services.Bind(std::make_unique<EventsController>(
            EventsSetup{engine::Assets().Get<EventsSettings>("events/settings"), {&_kind}}));
        core::ProjectContext::RegisterContext(_services);
        _services.Initialize();
        Settle();
    }
    ~NewKind() override { _services.Clear(); }

    struct Store final : EventStore {
        explicit Store(Noted& noted) : All(noted) {}
        StoredEvents Read() override { return {}; }
        void Save(const StoredEvents&) override {}
        std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) override {
            return std::make_unique<FireworksProgress>(event, All);
        }
        Noted& All;
    };

    Noted _noted;
    EventTypeInfo _kind;
    core::ContextBase _services;
    EventsController* _events = nullptr;
};

TEST_F(NewKind, HearsAllThatTheGameTellsOfALevelAndPlaysBeforeItsWinScreen) {
    ASSERT_EQ(Play("wait @game_window\nwait 4"), "");
    gameplay::IGameData& game = *Game->Get<gameplay::ILevelOutcome>().CurrentGame();
    game.Boosters = {{"hint", "2"}, {"bomb", "0"}};
    game.EventData = {{101, std::string("for parties")}, {108, std::string("for fireworks")}};
    ASSERT_EQ(Play("solve\nwait 6\ngone @win_screen"), "");
    EXPECT_EQ(_noted.Won, "Default hint2 bomb0 for fireworks");
    ASSERT_TRUE(_noted.OpenWinScreen);
    _noted.OpenWinScreen();
    EXPECT_EQ(Play("wait @win_screen"), "");

    ASSERT_EQ(
        Play("wait 3\ntap @buttons/next\nwait @game_window\nwait 4\nsolve\nwait 6\ngone @win_screen"), "");
    _noted.OpenWinScreen = {};  // the event has ended during its animation
    EXPECT_EQ(Play("wait @win_screen"), "");
}

TEST_F(NewKind, PlaysBeforeTheSoundOfAWonDay) {
    Game->Get<services::ScreensToOpen>().Find("dc_win_screen")->Open();
    for (int i = 0; i < 200 && !_noted.OpenWinScreen; ++i) Game->App.Run(0.1);
    ASSERT_TRUE(_noted.OpenWinScreen);
    const auto reports = [this] {
        return std::ranges::count_if(
            NewEvents(), [](const std::string& each) { return each.starts_with("dc_win_screen"); });
    };
    EXPECT_EQ(reports(), 0);
    EXPECT_EQ(ui::Playback().GetPlayingSounds("CupScreenAnimation"), 0);
    _noted.OpenWinScreen();
    EXPECT_EQ(reports(), 1);
    EXPECT_EQ(ui::Playback().GetPlayingSounds("CupScreenAnimation"), 1);
}

TEST_F(NewKind, OpensFromItsReminders) {
    ASSERT_FALSE(_events->Events().empty());
    const std::string id = std::to_string(_events->Events().front()->Id());
    const auto reminders = EventReminders(*_events).GetNotifications();
    ASSERT_FALSE(reminders.empty());
    EXPECT_EQ(reminders.front().Intent, "events_core:108:" + id);
    const std::pair<std::string, std::string> texts[] = {{reminders.front().Intent, "event " + id},
        {"EVENTS_CORE:108:Page:2", "page:2"},
        {"events_core:108:", ""},
        {"events_core:107:1", "nothing"},
        {"events_core:x:1", "nothing"},
        {"events:108:1", "nothing"},
        {"", "nothing"}};
    for (const auto& [text, opened] : texts) {
        SCOPED_TRACE(text);
        _noted.Opened = "nothing";
        EXPECT_EQ(_events->TryOpenFromNotification(text), opened != "nothing");
        EXPECT_EQ(_noted.Opened, opened);
    }
    _events->Restrict(108, KindRestriction::Hidden, true);
    EXPECT_FALSE(_events->TryOpenFromNotification(reminders.front().Intent));
}

TEST_F(NewKind, FillsPagesOfItsTutorial) {
    EventTutorialData tutorial{{engine::Assets().Get<ui::SlidedPages>("gallery/onboarding_pages")}};
    std::string filled;
    tutorial.ScreenId = "fireworks_tutorial";
    tutorial.Feature = std::make_shared<core::FeatureContent>();
    tutorial.FillPage = [&](int id, const engine::Node& page) {
        filled += std::to_string(id) + page.Name + " ";
    };
    ASSERT_TRUE(Game->Get<ui::IWindowsManager>().Open<EventTutorial>(std::move(tutorial), {.IsPopup = true}));
    Settle();
    EXPECT_EQ(filled, "1release 2zoom 3hint ");
}

}  // namespace
}  // namespace events
