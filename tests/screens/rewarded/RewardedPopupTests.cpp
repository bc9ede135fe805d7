#include "screens/rewarded/RewardedPopup.h"

#include "core/storage/LocalStorage.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/data/Files.h"
#include "engine/data/Types.h"
#include "engine/input/Button.h"
#include "engine/net/Reachability.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/RegisterTypes.h"
#include "platform/ads/AdsManager.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/AndroidInvoker.h"
#include "screens/rewarded/RewardedSpecialButtonSample.h"
#include "screens/rewarded/RewardedUiAdapter.h"
#include "services/RegisterTypes.h"
#include "services/rewarded/RewardedFacade.h"
#include "tests/gameplay/TestAppController.h"
#include "tests/screens/ScreenTest.h"

#include <gtest/gtest.h>

#include <regex>

namespace screens {
namespace {

/// A feature's parts of a popup: a picture of its own, and a button that sells the reward.
class FeatureParts final : public engine::AssetScope {
public:
    bool Contains(std::string_view file) const override { return file == "own.xml" || file == "shop.xml"; }
    engine::Result<std::string> Read(std::string_view file) const override {
        return std::string(file == "own.xml"
                               ? "<Node name='own'><Rect/></Node>"
                               : "<Node name='shop' from='kit/button'><RewardedSpecialButtonSample/></Node>");
    }
};

/// The game's windows for offers, in a build that also listens to their back key and cross.
struct NotedKeys final : RewardedUiAdapter {
    explicit NotedKeys(std::string& keys) : Keys(keys) {}
    void PopupBack() override { Keys += "back "; }
    void PopupCrossClick() override { Keys += "cross "; }
    std::string& Keys;
};

/// The game's own rewards, asked for on an empty screen, with videos as they are on a desktop.
struct Offers {
    explicit Offers(const engine::TestApp::Options& options = {}) : Screen(options) {
        platform::RegisterTypes();
        services::RegisterTypes();
        platform::StartPlatform();
        auto& services = Screen.Services;
        services->Bind<ui::IWindowsManager>(*Screen.Windows);
        services->Bind<platform::IQuellAppController>(_player);
        services->Bind<platform::IConfigController, platform::QuellConfig>(
            std::make_unique<platform::QuellConfig>());
        services->Bind(User);
        auto& ads = services->Bind<platform::IAdsManager, platform::AdsManager>(
            std::make_unique<platform::AdsManager>());
        ads.SetIsEnabled(platform::AdKind::Rewarded, true);
        Rewarded = &services->Bind(
            std::make_unique<services::RewardedFacade>(Rewards(), std::make_unique<NotedKeys>(Keys)));
        Screen.App.Run(1);  // the plugins have answered
    }
    /// The game's, and some more kinds.
    static std::shared_ptr<const services::RewardedManagerSettings> Rewards() {
        auto rewards = std::make_shared<services::RewardedManagerSettings>(
            engine::Assets().Copy<services::RewardedManagerSettings>("screens/rewarded/rewards"));
        services::RewardedItem item = *rewards->GetItemByKey("second_chance");
        item.Key = "generous";
        item.FreeAfter = 2;
        rewards->RewardedItems.push_back(item);
        item.Key = "direct";
        item.FreeAfter = -1;
        item.ShowPopup = false;
        rewards->RewardedItems.push_back(item);
        engine::Types().AllowInPackages<RewardedSpecialButtonSample>();
        engine::Types().AllowInPackages({"kit/button"});
        const auto parts = std::make_shared<FeatureParts>();
        item.Key = "for sale";
        item.ShowPopup = true;
        item.CustomContent = engine::Lazy<engine::Template>("own", parts.get());
        item.SpecialButton = engine::Lazy<engine::Template>("shop", parts.get());
        item.SpecialCountReward = 5;
        item.SpecialPrice = 20;
        rewards->RewardedItems.push_back(item);
        return rewards;
    }
    void Ask(const char* reward) {
        Story.clear();
        Rewarded->GetReward(
            reward,
            [this](int count, const services::RewardedAdditionalData&) {
                Story += "earned " + std::to_string(count) + ", ";
            },
            [this](const services::RewardRequestCompletionData& result) {
                Story += result.AdCompleted ? "play on" : "give up";
            });
        Screen.App.Run(0.5);
    }
    static void Videos(std::string_view answers) {
        engine::Bridge()
            .Find(engine::NameOf(platform::AndroidModule::Ads))
            ->SetAnswers(*engine::Json::Parse(engine::Format(R"({"rewarded":{0}})", std::string(answers))));
    }
    bool IsOpen() const { return Screen.Windows->IsOpened<RewardedPopupVc>(); }
    /// What the game and the ads reported: event names and the values that make the difference.
    std::string Events() const {
        const std::string log =
            engine::Files().Read(engine::Path(Screen.App.Data()) / "events.log").ValueOr("");
        static const std::regex time("^[-0-9]+ [:0-9]+ |\\n[-0-9]+ [:0-9]+ ");
        static const std::regex same(" (placement|type|is_ready)=[^ \\n]*|rewarded_popup_|\"");
        std::string events = std::regex_replace(std::regex_replace(log, time, "\n"), same, "");
        return events.substr(0, events.size() - 1);
    }

    std::string Keys;
    std::string Story;  // told to its end: an open offer is given up when the app ends
    ScreenApp Screen;
    core::LocalStorage Storage;
    gameplay::UserProfileManager User{Storage};
    services::RewardedFacade* Rewarded = nullptr;

private:
    gameplay::TestAppController _player;
};

constexpr const char* Watch = "rewarded_popup/middle/panel/ad_button";
constexpr const char* Cancel = "rewarded_popup/middle/panel/cancel";
constexpr const char* CloseVideo = "native_screen/card/first";

TEST(RewardedPopup, WhatBecomesOfAnOffer) {
    const struct {
        const char* Name;
        const char* Videos;
        std::vector<std::pair<const char*, double>> Taps;  // and how long the player looks on
        const char* Story;
        const char* Events;
    } cases[] = {
        {"watched", "{}", {{Watch, 0.1}, {Watch, 6}, {CloseVideo, 0.5}}, "earned 3, play on", R"(
open reason=success
action action=action attempt=1 reason=success
ad_rewarded state=shown
ad_rewarded state=completed
status state=1 attempt=1
ad_rewarded state=closed)"},
        {"left early, then refused", "{}", {{Watch, 2}, {CloseVideo, 0.5}, {Cancel, 0.5}}, "give up", R"(
open reason=success
action action=action attempt=1 reason=success
ad_rewarded state=shown
ad_rewarded state=closed
action action=close attempt=1 reason=success
status state=0 attempt=1)"},
        {"waits for a video in vain", R"({"isReady":false})", {{Watch, 8}, {Cancel, 0.5}}, "give up", R"(
open reason=no_ads
action action=action attempt=1 reason=no_ads
action action=close attempt=1 reason=no_ads
status state=0 attempt=1)"},
        {"promised, but none came", R"({"fills":false})", {{Watch, 1}, {Cancel, 0.5}}, "give up", R"(
open reason=success
action action=action attempt=1 reason=success
ad_rewarded state=noads
ad_rewarded state=closed
action action=close attempt=1 reason=success
status state=0 attempt=1)"},
    };
    for (const auto& [name, videos, taps, story, events] : cases) {
        SCOPED_TRACE(name);
        Offers offers;
        offers.Videos(videos);
        offers.Ask("second_chance");
        offers.Screen.App.Back();
        offers.Screen.App.Run(0.5);
        EXPECT_TRUE(offers.IsOpen()) << "the back key must not lose the offer";
        for (const auto& [button, seconds] : taps) {
            offers.Screen.App.Tap(button);
            offers.Screen.App.Run(seconds);
        }
        EXPECT_EQ(offers.Story, story);
        EXPECT_EQ(offers.Events(), events);
        EXPECT_FALSE(offers.IsOpen());
        offers.Ask("second_chance");
        EXPECT_TRUE(offers.IsOpen()) << "ready for the next one";
    }
}

TEST(RewardedPopup, WithoutANetworkTheButtonWaitsForIt) {
    Offers offers;
    auto& app = offers.Screen.App;
    engine::SetReachability(engine::Reach::None);
    offers.Ask("second_chance");
    const auto* button = engine::FindShown(Watch)->Get<engine::Button>();
    EXPECT_FALSE(button->Interactable());
    engine::SetReachability(engine::Reach::Mobile);
    app.Run(1.1);
    EXPECT_TRUE(button->Interactable());
    offers.Videos(R"({"isReady":false})");
    engine::SetReachability(engine::Reach::None);
    app.Tap(Watch);
    EXPECT_FALSE(button->Interactable()) << "it has gone again";
    offers.Videos("{}");
    engine::SetReachability(engine::Reach::Mobile);
    app.Run(1.1);
    app.Tap(Watch);
    app.Run(6);
    EXPECT_EQ(offers.Story, "earned 3, ");
}

TEST(RewardedPopup, AfterAFailedVideoItWaitsAndStartsTheNextOneItself) {
    Offers offers;
    auto& app = offers.Screen.App;
    offers.Videos(R"({"isReady":false,"accepts":false})");
    offers.Ask("direct");
    ASSERT_TRUE(offers.IsOpen());
    app.Run(2);
    offers.Videos("{}");
    app.Run(7);
    app.Tap(CloseVideo);
    app.Run(0.5);
    EXPECT_EQ(offers.Story, "earned 3, play on");
}

TEST(RewardedPopup, WhoTriesOftenEnoughGetsAGenerousRewardFree) {
    Offers offers;
    offers.Videos(R"({"isReady":false})");
    offers.Ask("generous");
    offers.Screen.App.Tap(Watch);
    offers.Screen.App.Run(7.5);
    EXPECT_EQ(offers.Story, "");
    offers.Screen.App.Tap(Watch);
    offers.Screen.App.Run(7.5);
    EXPECT_EQ(offers.Story, "earned 3, play on");
}

TEST(RewardedPopup, AFeatureMayBringPartsOfItsOwn) {
    Offers offers;
    offers.Ask("for sale");
    EXPECT_NE(engine::FindShown("panel/content/own"), nullptr);
    EXPECT_EQ(engine::FindShown("panel/content/picture"), nullptr);
    EXPECT_EQ(engine::FindShown("panel/shop/face/lines/text")->Get<engine::Label>()->Text, "Price: 20 for 5");
    offers.Screen.App.Tap("panel/shop");
    offers.Screen.App.Run(0.5);
    EXPECT_EQ(offers.Story, "earned 5, play on");
    EXPECT_FALSE(offers.IsOpen());
    EXPECT_EQ(offers.Events(), R"(
open reason=success
action action=custom_button attempt=1 reason=success
status state=2 attempt=0)");
}

TEST(RewardedPopup, AHintIsOfferedAtTheLowerEdge) {
    Offers offers;
    offers.Ask("game_hint");
    offers.Screen.App.Tap("bottom/frame/panel/cross");
    offers.Screen.App.Run(0.5);
    EXPECT_EQ(offers.Story, "give up");
    offers.Ask("game_hint");
    offers.Screen.App.Tap({180, 700});  // beside the panel
    offers.Screen.App.Run(0.5);
    EXPECT_EQ(offers.Story, "give up");
    offers.Ask("game_hint");
    offers.Screen.App.Back();
    offers.Screen.App.Run(0.5);
    EXPECT_EQ(offers.Story, "") << "the back key closes no offer";
    EXPECT_EQ(offers.Keys, "cross back ");
    offers.Screen.App.Tap("bottom/frame/panel/ad_button");
    offers.Screen.App.Tap({180, 700});
    offers.Screen.App.Run(0.5);
    EXPECT_EQ(offers.Story, "") << "nor does a tap beside it while the video opens";
}

TEST(RewardedPopup, ASpecialButtonMayEndTheOfferWithAFault) {
    Offers offers;
    std::string told;
    offers.Rewarded->GetReward("for sale", {}, [&told](const services::RewardRequestCompletionData& result) {
        const bool isError = result.FinishState == services::RewardedState::Error;
        told += isError ? result.FallbackData->ToString() : "no fault";
    });
    offers.Screen.App.Run(0.5);
    offers.Rewarded->RewardedManager().InvokeError(
        std::make_shared<core::MessageFallbackData>("the shop is closed"));
    offers.Screen.App.Run(0.5);
    EXPECT_NE(told.find("the shop is closed"), told.npos) << told;
    EXPECT_FALSE(offers.IsOpen());
    EXPECT_FALSE(offers.Rewarded->IsProcessingRequest());
}

TEST(RewardedPopup, AVideoThatComesAfterItWasGivenUpPays) {
    Offers offers;
    offers.Videos(R"({"opensAfter":12})");
    offers.Ask("second_chance");
    offers.Screen.App.Tap(Watch);
    offers.Screen.App.Run(18);
    offers.Screen.App.Tap(CloseVideo);
    offers.Screen.App.Run(0.5);
    EXPECT_EQ(offers.Story, "earned 3, play on");
    EXPECT_FALSE(offers.IsOpen());
}

TEST(RewardedPopup, AVideoThatPaysAfterItWasClosedEndsTheOffer) {
    Offers offers;
    offers.Ask("second_chance");
    offers.Screen.App.Tap(Watch);
    offers.Screen.App.Run(2);
    offers.Screen.App.Tap(CloseVideo);
    offers.Screen.App.Run(0.5);
    offers.Screen.Services->GetInstance<platform::IAdsManager>()->RewardedStateChanged.Raise(
        platform::AdState::completed);
    offers.Screen.App.Run(0.5);
    EXPECT_EQ(offers.Story, "earned 3, play on");
    EXPECT_FALSE(offers.IsOpen());
}

TEST(RewardedPopup, WhoPlaysWithoutAdsHearsOfNoVideo) {
    Offers offers;
    offers.User.SetIsAdsEnabled(false);
    offers.Ask("second_chance");
    const engine::Node* text = engine::FindShown("panel/content/text");
    ASSERT_TRUE(text);
    EXPECT_EQ(text->Get<engine::Label>()->Text, "Play on with new hearts.");
}

TEST(RewardedPopup, LeavingTheSceneGivesUp) {
    Offers offers;
    offers.Ask("second_chance");
    offers.Screen.Windows->Unload();
    EXPECT_EQ(offers.Story, "give up");
    EXPECT_FALSE(offers.Rewarded->IsProcessingRequest());
}

TEST(RewardedPopup, TheOfferAfterAnAbortedOneIsWhole) {
    for (const bool isClosing : {false, true}) {
        SCOPED_TRACE(isClosing ? "the player had just closed it" : "it was open");
        Offers offers;
        offers.Ask("game_hint");
        if (isClosing) offers.Screen.App.Tap("rewarded_popup/bottom/frame/panel/cross");
        offers.Screen.App.Run(0.1);
        offers.Rewarded->Abort();
        offers.Ask("second_chance");
        offers.Screen.App.Tap(Watch);
        offers.Screen.App.Run(6);
        offers.Screen.App.Tap(CloseVideo);
        offers.Screen.App.Run(0.5);
        EXPECT_EQ(offers.Story, "earned 3, play on");
        EXPECT_FALSE(offers.IsOpen());
    }
}

}  // namespace
}  // namespace screens
