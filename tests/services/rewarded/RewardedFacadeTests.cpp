#include "services/rewarded/RewardedFacade.h"

#include "core/storage/LocalStorage.h"
#include "engine/base/Format.h"
#include "engine/net/Reachability.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/ads/AdsManager.h"
#include "platform/config/QuellConfig.h"
#include "tests/gameplay/TestAppController.h"
#include "tests/platform/PlatformTest.h"

namespace services {
namespace {

using platform::AdKind;
using platform::AndroidModule;

/// Keeps account of popups; the test plays their buttons.
struct NotedPopups final : IRewardedUiAdapter {
    explicit NotedPopups(std::string& story) : Story(story) {}
    bool OpenPopup(const RewardedPopupVcSettings&) override {
        Story += "popup ";
        return IsPossible;
    }
    void PopupClose() override {}
    std::string& Story;
    bool IsPossible = true;
};

/// The game's rewards with the ads as they are on a desktop, but without windows.
class RewardedFacadeTest : public platform::PlatformTest {
protected:
    RewardedFacadeTest() {
        Services->Bind<platform::IQuellAppController>(_app);
        Services->Bind<platform::IConfigController, platform::QuellConfig>(
            std::make_unique<platform::QuellConfig>());
        Services->Bind(_user);
        const auto item = [](const char* key, int count, int freeAfter, bool showPopup) {
            return RewardedItem{.Key = key,
                .Placement = key,
                .FreeAfter = freeAfter,
                .CountRewards = count,
                .ShowPopup = showPopup};
        };
        auto settings = std::make_shared<RewardedManagerSettings>();
        settings->RewardedItems = {item("game_hint", 1, -1, false),
            item("second_chance", 3, -1, true),
            item("generous", 2, 1, false)};
        auto popups = std::make_unique<NotedPopups>(_story);
        _popups = popups.get();
        _rewarded = &Services->Bind(std::make_unique<RewardedFacade>(std::move(settings), std::move(popups)));
        _ads = &Services->Bind<platform::IAdsManager, platform::AdsManager>(
            std::make_unique<platform::AdsManager>());
        _ads->SetIsEnabled(AdKind::Rewarded, true);
        App.Run(0.1);
    }
    void Ask(const char* reward) {
        _story.clear();
        _rewarded->GetReward(
            reward,
            [this](int count, const RewardedAdditionalData& data) {
                _story += engine::Format("earned {0}{1}{2} ",
                    count,
                    data.IsFreeKey ? " free" : "",
                    data.IsFreeAfter ? " after all" : "");
            },
            [this](const RewardRequestCompletionData& result) {
                _story += engine::Format(
                    "over {0} {1}", result.AdCompleted ? "with" : "without", result.RewardsCount);
                if (result.FallbackData) _story += " " + result.FallbackData->ToString();
            });
    }
    /// What the game itself reported since the last call.
    std::string TakeEvents() {
        const std::string log = EventLog();
        std::string events;
        for (std::size_t at = _eventsRead, end; (end = log.find('\n', at)) != std::string::npos;
             at = end + 1) {
            if (log.compare(at, 3, "ad_") != 0) events += log.substr(at, end + 1 - at);
        }
        _eventsRead = log.size();
        return events;
    }

    gameplay::TestAppController _app;
    core::LocalStorage _storage;
    gameplay::UserProfileManager _user{_storage};
    RewardedFacade* _rewarded = nullptr;
    NotedPopups* _popups = nullptr;
    platform::AdsManager* _ads = nullptr;
    std::string _story;
    std::size_t _eventsRead = 0;
};

TEST_F(RewardedFacadeTest, ADirectVideoPaysOnceAndReportsOnce) {
    const struct {
        const char* Name;
        const char* Reward;
        const char* Answers;
        double Stay;
        const char* Story;
        const char* Events;
    } cases[] = {
        {"watched",
            "game_hint",
            "{}",
            5.5,
            "earned 1 over with 1",
            "rewarded_popup_status placement=\"game_hint\" type=\"no_popup\" state=1 attempt=1\n"},
        {"left early",
            "game_hint",
            "{}",
            2,
            "over without 0",
            "rewarded_popup_status placement=\"game_hint\" type=\"no_popup\" state=0 attempt=1\n"},
        {"refused: the popup lets the player try again",
            "game_hint",
            R"({"accepts":false})",
            1,
            "popup ",
            ""},
        {"none came", "game_hint", R"({"fills":false})", 1, "popup ", ""},
        {"given all the same",
            "generous",
            R"({"fills":false})",
            1,
            "earned 2 after all over with 2",
            "rewarded_popup_status placement=\"generous\" type=\"no_popup\" state=1 attempt=1\n"},
    };
    for (const auto& [name, reward, answers, stay, story, events] : cases) {
        SCOPED_TRACE(name);
        Answer(AndroidModule::Ads, std::string(R"({"rewarded":)") + answers + "}");
        Ask(reward);
        App.Run(stay);
        if (engine::FindShown("native_screen")) App.Tap("native_screen/card/first");
        App.Run(0.1);
        EXPECT_EQ(_story, story);
        EXPECT_EQ(TakeEvents(), events);
        _rewarded->Abort();
    }
}

TEST_F(RewardedFacadeTest, WhoeverWatchesAVideoIsPaidHoweverLateItComes) {
    const struct {
        const char* Name;
        const char* Answers;
        double Wait;
        const char* Story;
    } cases[] = {
        {"it opens when nobody waits any more", R"({"opensAfter":14})", 20, "over without 0earned 1 "},
        {"it runs for minutes", R"({"seconds":120})", 121, "over without 0earned 1 "},
        {"none comes after all", R"({"opensAfter":14,"fills":false})", 20, "over without 0"},
    };
    for (const auto& [name, answers, wait, story] : cases) {
        SCOPED_TRACE(name);
        Answer(AndroidModule::Ads, std::string(R"({"rewarded":)") + answers + "}");
        Ask("game_hint");
        App.Run(wait);
        if (engine::Scenes().Find("native_screen")) App.Tap("native_screen/card/first");
        App.Run(0.1);
        EXPECT_EQ(_story, story);
    }
}

TEST_F(RewardedFacadeTest, AVideoPaysWhatItWasForWhateverIsAskedForSince) {
    const auto complete = [this] { _ads->RewardedStateChanged.Raise(platform::AdState::completed); };
    Ask("game_hint");
    App.Run(2);
    App.Tap("native_screen/card/first");
    App.Run(0.1);
    EXPECT_EQ(_story, "over without 0");
    Ask("second_chance");
    complete();
    EXPECT_EQ(_story, "popup earned 1 ") << "the hint";
    complete();
    EXPECT_EQ(_story, "popup earned 1 ") << "once";
    _rewarded->RewardedManager().ShowReward([](platform::AdState) {});
    App.Run(5.5);
    EXPECT_EQ(_story, "popup earned 1 earned 3 ");

    _rewarded->Abort();
    App.Tap("native_screen/card/first");
    Answer(AndroidModule::Ads, R"({"rewarded":{"opensAfter":14}})");
    Ask("game_hint");
    App.Run(13);
    Ask("second_chance");
    App.Run(7);
    EXPECT_EQ(_story, "popup earned 1 ") << "the hint's video opened after the next offer";
}

TEST_F(RewardedFacadeTest, ALateVideoPaysNothingThatAnEarlierOneWasFor) {
    Ask("game_hint");
    App.Run(2);
    App.Tap("native_screen/card/first");
    App.Run(0.1);
    Answer(AndroidModule::Ads, R"({"rewarded":{"opensAfter":14}})");
    Ask("second_chance");
    _rewarded->RewardedManager().ShowReward([](platform::AdState) {});
    App.Run(20);
    EXPECT_EQ(_story, "popup earned 3 ") << "the hint's video was left";
}

TEST_F(RewardedFacadeTest, PlayersWithoutAdsGetTheGamesRewardsFree) {
    _user.SetIsAdsEnabled(false);
    Ask("game_hint");
    EXPECT_EQ(_story, "earned 1 free over with 1") << "at once";
    EXPECT_FALSE(_rewarded->IsProcessingRequest());
    _user.SetIsAdsEnabled(true);
    Ask("game_hint");
    App.Run(0.5);
    EXPECT_TRUE(_ads->IsRewardedShown());
}

TEST_F(RewardedFacadeTest, TheListOfRewardsMayChangeWhileTheGameRuns) {
    const auto generous = std::make_shared<RewardedManagerSettings>();
    generous->RewardedItems = {{.Key = "game_hint", .Placement = "game_hint", .CountRewards = 5}};
    Ask("game_hint");
    _rewarded->SetSettings(generous);
    App.Run(5.5);
    App.Tap("native_screen/card/first");
    App.Run(0.1);
    EXPECT_EQ(_story, "earned 1 over with 1") << "what was offered before";
    _user.SetIsAdsEnabled(false);
    Ask("game_hint");
    EXPECT_EQ(_story, "earned 5 free over with 5");
    Ask("second_chance");
    EXPECT_TRUE(_story.starts_with("over without 0")) << _story;
}

TEST_F(RewardedFacadeTest, OneRequestAtATime) {
    Ask("game_hint");
    _rewarded->GetReward("second_chance", {}, [](const auto&) { ADD_FAILURE() << "nobody is called"; });
    App.Run(5.5);
    EXPECT_EQ(_story, "earned 1 ");
    _rewarded->Abort();
    EXPECT_FALSE(_rewarded->IsProcessingRequest());
    App.Tap("native_screen/card/first");
    App.Run(0.1);
    EXPECT_EQ(_story, "earned 1 ") << "nothing after an abort";
    Ask("second_chance");
    EXPECT_EQ(_story, "popup ");
}

TEST_F(RewardedFacadeTest, AnUnknownRewardIsAnErrorForTheCaller) {
    Ask("no_such");
    EXPECT_NE(_story.find("over without 0"), std::string::npos) << _story;
    EXPECT_NE(_story.find("[Rewarded] reward key"), std::string::npos) << _story;
    EXPECT_FALSE(_rewarded->IsProcessingRequest());
}

TEST_F(RewardedFacadeTest, WithoutAPlaceForThePopupTheRequestIsOver) {
    _popups->IsPossible = false;
    Ask("second_chance");
    EXPECT_EQ(_story, "popup over without 0");
    EXPECT_FALSE(_rewarded->IsProcessingRequest());
}

TEST_F(RewardedFacadeTest, ThePopupsEventsTellWhyAndHowOften) {
    auto& manager = _rewarded->RewardedManager();
    const auto noPopup = [](platform::AdState) {};
    Ask("second_chance");
    manager.SendAnalyticsPopupOpen();
    manager.SendAnalyticsPopupAction(AnalyticsAction::action);
    manager.ShowReward(noPopup);
    App.Run(1);
    App.Tap("native_screen/card/first");
    App.Run(0.1);
    manager.SendAnalyticsPopupAction(AnalyticsAction::close);
    manager.InvokeFinallyDone();
    EXPECT_EQ(_story, "popup over without 0");
    EXPECT_EQ(TakeEvents(),
        "rewarded_popup_open reason=\"success\" placement=\"second_chance\" is_ready=1 type=\"text_based\"\n"
        "rewarded_popup_action action=\"action\" attempt=1 reason=\"success\" placement=\"second_chance\" "
        "is_ready=1 type=\"text_based\"\n"
        "rewarded_popup_action action=\"close\" attempt=1 reason=\"success\" placement=\"second_chance\" "
        "is_ready=1 type=\"text_based\"\n"
        "rewarded_popup_status placement=\"second_chance\" type=\"text_based\" state=0 attempt=1\n");

    Answer(AndroidModule::Ads, R"({"rewarded":{"isReady":false,"accepts":false}})");
    engine::SetReachability(engine::Reach::None);
    Ask("game_hint");
    manager.SendAnalyticsPopupOpen();
    EXPECT_EQ(TakeEvents(),
        "rewarded_popup_open reason=\"no_internet\" placement=\"game_hint\" is_ready=0 type=\"no_ads\"\n");
    engine::SetReachability(engine::Reach::Local);
}

}  // namespace
}  // namespace services
