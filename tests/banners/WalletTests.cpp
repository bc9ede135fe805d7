#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "banners/wallets/WalletCard.h"
#include "gameplay/records/GameProfileManager.h"
#include "tests/FeatureTest.h"

#include <filesystem>

namespace banners {
namespace {

/// Gives three hints for each level, as an event may.
class GivesHints final : public IWidgetsProvider {
public:
    explicit GivesHints(gameplay::GameProfileManager& profile) : _profile(profile) {
        profile.LevelsCompletedCountChanged.Add(*this, [this](std::uint32_t) { Give(); });
    }
    std::vector<WidgetData> GetWidgetsData(gameplay::GameMode) override {
        const auto now = static_cast<int>(_profile.HintsCount());
        return {WalletCard::Of({{.Icon = engine::Assets().Get<engine::Sprite>("icons/hint.svg"),
                                   .StartAmount = now - Amount,
                                   .Amount = Amount,
                                   .Double = [this] { Give(); }}},
            {.Id = {1, 2, 3}})};
    }

private:
    static constexpr int Amount = 3;
    void Give() { _profile.SetHintsCount(_profile.HintsCount() + Amount); }

    gameplay::GameProfileManager& _profile;
};

struct Wallet : FeatureTest {
    ~Wallet() override { Game.reset(); }

    void Begin() {
        _player.emplace();
        Start({.Data = _player->Path()});
        ASSERT_EQ(Play("wait @game_window"), "");
        _feature.emplace(Game->Get<gameplay::GameProfileManager>());
        Game->Get<WinScreenWidgetsProvidersRegistry>().Register(*_feature);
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
        _feature.reset();
        Game.reset();
        Start({.Data = copy.Path()});
        EXPECT_EQ(Play("wait 2"), "");
        const std::uint32_t given = Hints() - _before;
        Game.reset();
        return given;
    }

private:
    std::optional<TempFolder> _player;  // a new one each time
    std::optional<GivesHints> _feature;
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

TEST_F(Wallet, TheDoublingIsSeenAlsoAfterANewTry) {
    Begin();
    EXPECT_EQ(Play("wait 4\nsolve\nwait @collect_screen\nwait 1\n" + AdsAs("no_ads.json") +
                   "tap @badge/touch\nwait @rewarded_popup\nwait 1\n" + AdsAs("videos_again.json") +
                   "tap @ad_button\nwait @native_screen\nwait 6\n"
                   "tap @native_screen/card/first\nwait 1.5\nexpect @amount/text \"+6\"\n"
                   "wait 3\ngone @collect_screen"),
        "");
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
