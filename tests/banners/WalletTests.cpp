#include "banners/RegisterTypes.h"
#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "banners/wallets/WalletCard.h"
#include "engine/base/Format.h"
#include "engine/debug/Player.h"
#include "engine/draw/Canvas.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/rewarded/RewardedFacade.h"
#include "tests/FeatureTest.h"
#include "tests/ui/kit/KitTest.h"

#include <filesystem>

namespace banners {
namespace {

/// Gives three hints for each level, as an event may.
class GivesHints final : public IWidgetsProvider {
public:
    GivesHints(gameplay::GameProfileManager& profile, CollectRules rules)
        : _profile(profile), _rules(std::move(rules)) {
        profile.LevelsCompletedCountChanged.Add(*this, [this](std::uint32_t) { Give(); });
    }
    std::vector<WidgetData> GetWidgetsData(gameplay::GameMode) override {
        const auto now = static_cast<int>(_profile.HintsCount());
        return {WalletCard::Of({{.Icon = engine::Assets().Get<engine::Sprite>("icons/hint.svg"),
                                   .StartAmount = now - Amount,
                                   .Amount = Amount,
                                   .Double = [this] { Give(); },
                                   .WalletChipsTemplate = ChipTemplate,
                                   .RewardBadgeTemplate = BadgeTemplate}},
            {.Id = {1, 2, 3}},
            _rules)};
    }

    std::shared_ptr<const engine::Template> ChipTemplate, BadgeTemplate;  // none: the usual ones

private:
    static constexpr int Amount = 3;
    void Give() { _profile.SetHintsCount(_profile.HintsCount() + Amount); }

    gameplay::GameProfileManager& _profile;
    const CollectRules _rules;
};

using WalletChipTest = ui::KitTest;

TEST_F(WalletChipTest, AmountsAreWrittenAsTheFeatureWants) {
    RegisterTypes();
    auto content = std::make_shared<core::FeatureContent>();
    content->TextPrefix = "kite_";
    content->Texts = std::make_shared<core::TextTable>(*core::TextTable::Read(
        "<Texts><text key='kite_counter_k'><en>grand</en></text></Texts>", "texts.xml"));
    _screen.Add<core::FeatureScope>().Use(content);
    WalletGift gift{.StartAmount = 1900, .Amount = 2000};
    auto& chip = Make<WalletChip>("banners/chip");
    chip.Show(gift);
    EXPECT_EQ(chip.GetNode().Below<engine::Label>()->Text, "1.9grand") << "by its package's texts";
    auto& badge = Make<GiftBadge>("banners/badge");
    badge.Show(gift, false);
    EXPECT_EQ(Part<engine::Label>(badge, "face/amount/text").Text, "+2grand");
    gift.AmountFormatter = [](std::int64_t amount, bool withPlus) {
        return (withPlus ? "+" : "") + std::to_string(amount) + " min";
    };
    chip.Show(gift);
    EXPECT_EQ(chip.GetNode().Below<engine::Label>()->Text, "1900 min");
    badge.Show(gift, false);
    EXPECT_EQ(Part<engine::Label>(badge, "face/amount/text").Text, "+2000 min");
}

struct Wallet : FeatureTest {
    ~Wallet() override { Game.reset(); }

    void Begin(const CollectRules& rules = {}) {
        _player.emplace();
        Start({.Data = _player->Path()});
        ASSERT_EQ(Play("wait @game_window"), "");
        Feature.emplace(Game->Get<gameplay::GameProfileManager>(), rules);
        Game->Get<WinScreenWidgetsProvidersRegistry>().Register(*Feature);
        _before = Hints();
    }
    /// A line of a script. From then on ads do what that file in tests/play says.
    std::string AdsAs(const char* file) const {
        const engine::Path path = Shipped.parent_path() / "tests/play" / file;
        return "answers com.quellmoor.ads.jbridge.AdsPlugin \"" + path.string() + "\"\n";
    }
    std::uint32_t Hints() { return Game->Get<gameplay::GameProfileManager>().HintsCount(); }
    /// How many more there would be if the game were killed now and started anew.
    std::uint32_t GivenForGood() {
        const TempFolder copy;
        std::filesystem::copy(_player->Path(), copy.Path(), std::filesystem::copy_options::recursive);
        Feature.reset();
        Game.reset();
        Start({.Data = copy.Path()});
        EXPECT_EQ(Play("wait 2"), "");
        const std::uint32_t given = Hints() - _before;
        Game.reset();
        return given;
    }

    std::optional<GivesHints> Feature;

private:
    std::optional<TempFolder> _player;  // a new one each time
    std::uint32_t _before = 0;
};

TEST_F(Wallet, AGiftIsThereOnceWheneverTheGameIsKilled) {
    constexpr const char* toGift = "wait 4\nsolve\nwait @collect_screen\n";
    constexpr const char* video = "wait 1\ntap @badge/touch\nwait @native_screen\n";
    const struct {
        const char* Name;
        std::string Played;
        std::uint32_t Given;
    } cases[] = {
        {"the level is won", "wait 4\nsolve\nwait @win_screen", 3},
        {"the gift is shown", toGift, 3},
        {"a video runs", std::string(toGift) + video, 3},
        {"it was left early",
            std::string(toGift) + video +
                "wait 1\ntap @native_screen/card/first\nwait 1\n"
                "gone @offer/spinner\nexpect @offer/ad",
            3},
        {"it was watched",
            std::string(toGift) + video +
                "wait 6\ntap @native_screen/card/first\nwait 0.6\nexpect @amount/text \"+6\"",
            6},
        {"it is collected", std::string(toGift) + "wait 1\ntap @collect\nwait 3", 3},
        {"it is collected before its video comes",
            toGift + AdsAs("late_videos.json") +
                "wait 1\ntap @badge/touch\nwait 1\nexpect @offer/spinner\n"
                "tap @collect\nwait @native_screen\nwait 6\n"
                "tap @native_screen/card/first\nwait 1\nexpect @chip/text \"8\"",
            6},
        {"its video ends while it flies",
            toGift + AdsAs("brief_videos.json") +
                "wait 1\ntap @badge/touch\ntap @collect\nwait 4\nexpect @chip/text \"8\"",
            6},
    };
    for (const auto& [name, played, given] : cases) {
        SCOPED_TRACE(name);
        Begin();
        ASSERT_EQ(Play(played), "");
        EXPECT_EQ(GivenForGood(), given);
    }
}

TEST_F(Wallet, TheCardCountsUpToWhatThePlayerHas) {
    Begin();
    const std::string before = std::to_string(Hints()), after = std::to_string(Hints() + 6);
    EXPECT_EQ(Play("wait 4\nsolve\nwait @collect_screen\nexpect @chip/text \"" + before +
                   "\"\nwait 1\n"
                   "tap @badge/touch\nwait @native_screen\nwait 6\ntap @native_screen/card/first\n"
                   "wait 4\ngone @collect_screen\nexpect @chip/text \"" +
                   after + "\"\ntap @buttons/next\nwait @game_window"),
        "");
}

TEST_F(Wallet, AFeatureMayDoubleItsGiftsByAVideoOfItsOwnAndShowThemItsOwnWay) {
    Begin({.RewardedKey = "garden_gift"});
    const auto rewards = std::make_shared<services::RewardedManagerSettings>(
        engine::Assets().Copy<services::RewardedManagerSettings>("screens/rewarded/rewards"));
    rewards->RewardedItems.push_back({.Key = "garden_gift", .Placement = "garden"});
    Game->Get<services::RewardedFacade>().SetSettings(rewards);
    constexpr const char* iconAndText = "<Node name='icon'><Image/></Node>"
                                        "<Node name='text'><Label/><LocalizedSdfTextField/></Node>";
    Feature->ChipTemplate = *engine::ReadTemplate(
        engine::Format("<Node name='leaf'><WalletChip icon='icon' text='text'/>{0}</Node>", iconAndText),
        "test");
    Feature->BadgeTemplate = *engine::ReadTemplate(
        engine::Format("<Node name='flower'><Rect size='80 80'/><LayoutElement min='80 80'/>"
                       "<GiftBadge press='touch' icon='icon' text='text' offer='ad' ad='ad' spinner='ad'/>"
                       "<Node name='touch'><Rect size='80 80'/><PressableButton/><TouchArea/></Node>"
                       "<Node name='ad'><CanvasGroup/></Node>{0}</Node>",
            iconAndText),
        "test");
    const std::string after = std::to_string(Hints() + 6);
    EXPECT_EQ(Play("wait 4\nsolve\nwait @collect_screen\nwait 1\ntap @flower/touch\nwait @native_screen\n"
                   "wait 6\ntap @native_screen/card/first\nwait 4\ngone @collect_screen\n"
                   "expect @leaf/text \"" +
                   after + "\""),
        "");
    const std::string events =
        engine::Files().Read(engine::Path(Game->App.Data()) / "events.log").ValueOr("");
    EXPECT_NE(
        events.find("rewarded_popup_status placement=\"garden\" type=\"no_popup\" state=1"), events.npos)
        << events;
}

TEST_F(Wallet, ATouchMayEndAllAnimationsAtOnce) {
    const struct {
        const char* Name;
        const char* Before;  // between the opening of the collect screen and the touch
    } cases[] = {
        {"while the gifts appear", "wait 0.1"},
        {"while the player looks at them", "wait 0.6"},
        {"while they fly", "wait 1.5\ngone @collect_screen"},
    };
    for (const auto& [name, before] : cases) {
        SCOPED_TRACE(name);
        Begin({.EnableForceAnimationKillLogic = true});
        const std::string after = std::to_string(Hints() + 3);
        EXPECT_EQ(Play("wait 4\noffline\nsolve\nwait @collect_screen\n" + std::string(before) +
                       "\ntap 180 700\nwait 0.05\ngone @collect_screen\nexpect @chip/text \"" + after +
                       "\"\nonline\ntap @buttons/next\nwait @game_window"),
            "");
        Game.reset();
    }
}

TEST_F(Wallet, TheDoublingIsSeenAlsoAfterANewTry) {
    Begin();
    EXPECT_EQ(Play("wait 4\nsolve\nwait @collect_screen\nwait 1\n" + AdsAs("no_ads.json") +
                   "tap @badge/touch\nwait @rewarded_popup\nwait 1\n" + AdsAs("videos_again.json") +
                   "tap @ad_button\nwait @native_screen\nwait 6\n"
                   "tap @native_screen/card/first\nwait 1.5\nexpect @amount/text \"+6\"\n"
                   "wait 3\ngone @collect_screen"),
        "");
}

TEST_F(Wallet, AboveAScreenWithADrawingOrderItHasAHigherOne) {
    Begin({.SortingIndex = 6});
    const auto orderOf = [](const char* window) {
        return engine::FindShown(window)->Get<engine::Canvas>()->Order;
    };
    ASSERT_EQ(Play("wait 4\nsolve\nwait @collect_screen\nwait 1\n" + AdsAs("no_ads.json") +
                   "tap @badge/touch\nwait @rewarded_popup"),
        "");
    EXPECT_EQ(orderOf("collect_screen"), 6);
    EXPECT_EQ(orderOf("rewarded_popup"), 7) << "the offer of a video is above it";
}

TEST_F(Wallet, TheScreenGoesWithTheLastGift) {
    Begin();
    ASSERT_EQ(Play("wait 4\nsolve\nwait @collect_screen\nwait 1\nexpect @collect"), "");
    constexpr QuellWidgetId gift;
    Game->Get<WinScreenWidgetsProvidersRegistry>().TerminationRequest.Raise(gift);
    EXPECT_EQ(Play("wait 1\ngone @collect_screen\ngone @chip\ntap @buttons/next\nwait @game_window"), "");
}

TEST_F(Wallet, WithoutANetworkItGoesOnByItselfAndAtATouchAtOnce) {
    Begin();
    EXPECT_EQ(Play("wait 4\noffline\nsolve\nwait @collect_screen\ngone @collect_screen/middle/panel/collect\n"
                   "online\nwait 1.5\ngone @collect_screen\ntap @buttons/next\nwait @game_window\nwait 4\n"
                   "offline\nsolve\nwait @collect_screen\ntap 180 60\nwait 0.7\ngone @collect_screen\n"
                   "online\ntap @buttons/next\nwait @game_window\nwait 4\nsolve\nwait @collect_screen\n"
                   "wait 1\n" +
                   AdsAs("no_ads.json") +
                   "tap @badge/touch\nwait @rewarded_popup\nwait 1\noffline\ntap @panel/cancel\n"
                   "wait 1\ngone @collect_screen"),
        "");
}

}  // namespace
}  // namespace banners
