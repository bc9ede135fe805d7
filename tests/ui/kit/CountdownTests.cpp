#include "ui/kit/Countdown.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/text/Label.h"
#include "tests/ui/kit/KitTest.h"
#include "ui/kit/DynamicTimer.h"

namespace ui {
namespace {

using engine::Duration;

class CountdownTest : public KitTest {
protected:
    core::LocalizationController& Texts() {
        return *core::ProjectContext::GetInstance<core::LocalizationController>();
    }
};

TEST_F(CountdownTest, ShowsTheTwoLargestUnits) {
    const struct {
        double Seconds;
        const char* Text;
    } cases[] = {
        {2 * 86400 + 5 * 3600 + 59 * 60, "2d 05h"},
        {86400, "1d 00h"},
        {86399, "23h 59m"},
        {3600, "1h 00m"},
        {3599.9, "59m 59s"},
        {7, "0m 07s"},
        {0, "0m 00s"},
        {-1, ""},
    };
    for (const auto& [seconds, text] : cases) {
        EXPECT_EQ(CountdownText(Duration::Seconds(seconds), Texts()), text);
    }
    for (const char* language : {"de", "es", "pt", "zh", "ar"}) {
        Texts().SetLanguage(language);
        for (const double seconds : {90000.0, 4000.0, 90.0}) {
            const std::string text = CountdownText(Duration::Seconds(seconds), Texts());
            EXPECT_NE(text.back(), ' ') << language << ": " << text;
            EXPECT_FALSE(std::isdigit(static_cast<unsigned char>(text.back()))) << language << ": " << text;
        }
    }
}

TEST_F(CountdownTest, StandsInASentence) {
    const auto ends = engine::ReadTemplate(
        "<Node name='ends'><Label/><Countdown textKey='tournaments_widget_calibration'/></Node>", "ends");
    auto& countdown = *engine::Instantiate(**ends, &_screen).Get<Countdown>();
    core::Deadline end;
    end.Start(engine::Clock().UtcNow() + Duration::Seconds(3661), {});
    countdown.Follow(end);
    EXPECT_EQ(countdown.Get<engine::Label>()->Text, "Levels to go: 1h 01m");
    Texts().SetLanguage("de");
    _app.Run(2);
    EXPECT_EQ(countdown.Get<engine::Label>()->Text, "Noch offene Level: 1\u00A0Std 00\u00A0Min");
}

TEST_F(CountdownTest, FollowsItsDeadlineAndTheLanguage) {
    auto& pill = Make<engine::Rect>("kit/countdown");
    auto& countdown = *pill.GetNode().Below<Countdown>();
    const engine::Label& label = *countdown.Get<engine::Label>();
    core::Deadline end;
    end.Start(engine::Clock().UtcNow() + Duration::Seconds(3661), {});
    countdown.Follow(end);
    EXPECT_EQ(label.Text, "1h 01m");
    _app.Run(2);
    EXPECT_EQ(label.Text, "1h 00m");
    Texts().SetLanguage("de");
    _app.Step();
    EXPECT_EQ(label.Text, "1\u00A0Std 00\u00A0Min");
    Texts().SetLanguage("en");
    _app.Time().Advance(3600);
    _app.Run(65);
    EXPECT_EQ(label.Text, "0m 00s");
    end.Start(engine::Clock().UtcNow() + Duration::Days(3), {});
    _app.Run(1.1);
    EXPECT_EQ(label.Text, "2d 23h") << "a deadline may be set anew";
    pill.GetNode().SetActive(false);
    _app.Time().Advance(86400);
    pill.GetNode().SetActive(true);
    EXPECT_EQ(label.Text, "1d 23h");

    auto content = std::make_shared<core::FeatureContent>();
    content->Texts = std::make_shared<core::TextTable>(
        *core::TextTable::Read("<Texts><text key='um_timer_d'><en>nights</en></text></Texts>", "texts.xml"));
    pill.GetNode().GetOrAdd<core::FeatureScope>().Use(content);
    EXPECT_EQ(label.Text, "1nights 23h") << "a feature may name the units";

    auto event = std::make_shared<core::FeatureContent>();
    event->TextPrefix = "kite_";
    event->Texts = std::make_shared<core::TextTable>(
        *core::TextTable::Read("<Texts><text key='kite_timer_h'><en>hrs</en></text></Texts>", "texts.xml"));
    pill.GetNode().Get<core::FeatureScope>()->Use(event);
    EXPECT_EQ(label.Text, "1d 23hrs") << "by the names that its texts have, and the game's for the rest";
}

TEST_F(CountdownTest, AFeatureMayWriteTheTimeItself) {
    auto& countdown = *Make<engine::Rect>("kit/countdown").GetNode().Below<Countdown>();
    core::Deadline end;
    end.Start(engine::Clock().UtcNow() + Duration::Days(3), {});
    countdown.Follow(end, [](Duration left) { return engine::Format("{0} s", left.Seconds()); });
    const std::string& text = countdown.Get<engine::Label>()->Text;
    EXPECT_EQ(text, "0 s");
    _app.Run(2.5);
    EXPECT_EQ(text, "57 s") << "it is asked each second";
}

TEST_F(CountdownTest, TheClockBesideItTurnsWhileSecondsCountInSight) {
    auto& pill = Make<engine::Rect>("kit/countdown");
    const auto& clock = *pill.GetNode().Below<DynamicTimer>();
    core::Deadline end;
    end.Start(engine::Clock().UtcNow() + Duration::Hours(1) + Duration::Seconds(2), {});
    pill.GetNode().Below<Countdown>()->Follow(end);
    _app.Run(1);
    EXPECT_FALSE(clock.Enabled()) << "minutes count";
    _app.Run(2);
    EXPECT_TRUE(clock.Enabled());
    pill.Pos.X = 1000;
    _app.Run(1.1);
    EXPECT_FALSE(clock.Enabled()) << "it would keep the game awake";
    pill.Pos.X = 0;
    _app.Run(1.1);
    EXPECT_TRUE(clock.Enabled());
}

}  // namespace
}  // namespace ui
