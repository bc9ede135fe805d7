#include "services/sound/AdsAudioSilencer.h"

#include "platform/ads/AdsManager.h"
#include "tests/platform/PlatformTest.h"
#include "ui/sound/PlaybackController.h"

namespace services {
namespace {

using AdsAudioSilencerTest = platform::PlatformTest;

TEST_F(AdsAudioSilencerTest, TheGameIsSilentUntilTheLastAdHasClosed) {
    using platform::AdKind;
    Answer(platform::AndroidModule::CrossPromo, R"({"crossPromo": {"fills": true, "seconds": 3}})");
    auto& ads = Services->Bind<platform::IAdsManager>(std::make_unique<platform::AdsManager>());
    const ui::PlaybackController& sounds = ui::Playback();
    Services->Bind(std::make_unique<AdsAudioSilencer>());
    App.Run(0.5);
    for (const AdKind kind : {AdKind::Interstitial, AdKind::CrossPromo}) ads.SetIsEnabled(kind, true);

    ASSERT_TRUE(ads.ShowInterstitial("game_finish"));
    EXPECT_FALSE(sounds.SoundMute()) << "the click of the button that led to it is heard to its end";
    App.Run(4);
    EXPECT_TRUE(sounds.SoundMute());
    ASSERT_TRUE(ads.ShowCrossPromo());
    App.Run(4);
    App.Tap(engine::MiddleOf(*engine::FindAllShown("native_screen/card/first").back()));
    App.Run(0.5);
    EXPECT_TRUE(sounds.SoundMute()) << "the other one is still open";

    ui::Playback().AddSoundMuteReason(ui::MuteReasonType::DisabledInSettings);
    App.Tap("native_screen/card/first");
    App.Run(0.5);
    EXPECT_TRUE(sounds.SoundMute()) << "the player wants it so";
    ui::Playback().RemoveSoundMuteReason(ui::MuteReasonType::DisabledInSettings);
    EXPECT_FALSE(sounds.SoundMute());
    EXPECT_FALSE(sounds.MusicMute());
}

TEST_F(AdsAudioSilencerTest, OnlyAnAdThatComesSilencesTheGame) {
    auto& ads = Services->Bind<platform::IAdsManager>(std::make_unique<platform::AdsManager>());
    const ui::PlaybackController& sounds = ui::Playback();
    Services->Bind(std::make_unique<AdsAudioSilencer>());
    App.Run(0.5);
    ads.SetIsEnabled(platform::AdKind::Interstitial, true);
    const struct {
        const char* Name;
        const char* Answers;
        bool IsSilent;
    } cases[] = {
        {"none comes", R"({"interstitial": {"fills": false}})", false},
        {"it may play before it says that it is there", R"({"interstitial": {"opensAfter": 2}})", true},
    };
    for (const auto& [name, answers, isSilent] : cases) {
        SCOPED_TRACE(name);
        Answer(platform::AndroidModule::Ads, answers);
        ASSERT_TRUE(ads.ShowInterstitial("game_start"));
        bool wasSilent = false;
        for (int i = 0; i < 100; ++i) {
            App.Run(0.01);
            wasSilent = wasSilent || sounds.SoundMute();
        }
        EXPECT_EQ(wasSilent, isSilent);
    }
}

}  // namespace
}  // namespace services
