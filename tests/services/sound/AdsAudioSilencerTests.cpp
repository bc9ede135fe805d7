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
    EXPECT_TRUE(sounds.SoundMute()) << "it may play before it says that it is there";
    App.Run(4);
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

}  // namespace
}  // namespace services
