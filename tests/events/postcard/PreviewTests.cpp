#include "core/container/ContextBase.h"
#include "events/core/api/EventsController.h"
#include "events/core/levels/EventsCoreGameModeStrategy.h"
#include "events/postcard/ILevelPreviewController.h"
#include "events/postcard/PostcardEvent.h"
#include "events/postcard/PostcardProgress.h"
#include "services/modes/IGameModeController.h"
#include "tests/events/EventKindTest.h"

#include <utility>

namespace events::postcard {

namespace {

/// A preview that only notes what it would show.
struct NotedPreview final : engine::Tracked, ILevelPreviewController {
    bool IsShown() const override { return Shows; }
    std::uint32_t Stage() const override { return Level.Stage; }
    std::string CurrentLevelId() const override { return Shown; }

    void Initialize(std::uint32_t kind, std::uint32_t event) override {
        Story = std::to_string(kind) + ":" + std::to_string(event) + " ";
    }
    void OnScreenShow(engine::Node&) override { Story += "opens "; }
    void OnScreenHide() override { Story += "closes "; }
    void DoFinalize() override { Story += "ends "; }

    void SetData(LevelPreviewData level) override { Level = std::move(level); }
    void ShowAnimation(bool) override { Show("shows "); }
    void ChangeView(bool) override { Show("changes to "); }
    void HideAnimation(bool) override {
        if (std::exchange(Shows, false)) Story += "hides ";
    }
    void Subscribe(std::function<void()> click) override { Click = std::move(click); }
    void Unsubscribe() override { Click = {}; }

    void Show(const char* how) {
        Shows = true;
        Shown = Level.LevelId;
        Story += how + Shown + " ";
    }

    LevelPreviewData Level;
    std::string Shown, Story;
    bool Shows = false;
    std::function<void()> Click;
};

class PreviewTest : public EventKindTest<PostcardProgress> {
protected:
    PreviewTest() : EventKindTest(PostcardInfo(), "sea_mail") {}

    void Open(bool isPreview) {
        StagesBalance balance{.Meta = {.IsUniversal = true, .IsPreview = isPreview}};
        for (std::uint32_t card = 0; card < 2; ++card) {
            auto& levels = balance.Stages.emplace_back().Levels;
            for (std::uint32_t level = 1; level <= 9; ++level)
                levels.push_back({.LevelId = std::to_string(card * 9 + level), .Meta = 70 + level});
            balance.Awards.push_back({.AwardValue = card, .Level = 9 * (card + 1)});
        }
        _levels.Put("postcard_balance", core::WriteRecord(balance).ValueOr(""));
        Begin();
        _services.Bind<ILevelPreviewController>(_preview);
        core::ProjectContext::RegisterContext(_services);
        ASSERT_TRUE(Progress().OpenScreen({.Placement = "a test"}));
        Settle();
    }
    std::string Story() { return std::exchange(_preview.Story, ""); }

    NotedPreview _preview;
    core::ContextBase _services;
};

}  // namespace

TEST_F(PreviewTest, FollowsTheChosenLevel) {
    Open(true);
    EXPECT_EQ(Story(), "107:7 opens ") << "the tutorial comes first";
    ASSERT_EQ(
        Play("wait 1\nsettle\ntap @bottom/next\nsettle\ntap @bottom/next\nsettle\ntap @bottom/next\nsettle"),
        "");
    EXPECT_EQ(Story(), "changes to 1 ");
    const std::pair<const char*, const char*> steps[] = {
        {"tap @cell_5", "changes to 5 "},
        {"tap @cell_5", "hides "},
        {"tap @cell_5", "shows 5 "},
        {"drag 300 400 100 400 0.2", "hides "},
        {"drag 100 400 300 400 0.2", "shows 5 "},
    };
    for (const auto& [script, story] : steps) {
        ASSERT_EQ(Play(std::string(script) + "\nwait 1"), "");
        EXPECT_EQ(Story(), story) << script;
    }
    EXPECT_EQ(_preview.Level.Metadata, 75u);
    EXPECT_EQ(_preview.Level.Target->GetNode().Name, "cell_5");
    EXPECT_TRUE(_preview.Level.IsNewLevel);

    // A tap on the preview plays the level. The game can still see the button before the level's scene opens.
    std::string begun;
    services::Modes().UnregisterGameModeProvider(Mode);
    services::Modes().RegisterGameModeProvider(Mode, [&] {
        const auto& game = dynamic_cast<const EventsCoreGameData&>(*services::Modes().CurrentGame());
        begun = game.Request.LevelId + " from " + game.Request.PlayButton->GetNode().Name;
        return std::make_unique<EventsCoreGameModeStrategy>(Game->Get<EventsController>());
    });
    _preview.Click();
    ASSERT_EQ(Play("wait @game_window"), "");
    EXPECT_EQ(begun, "5 from play");
    EXPECT_EQ(Story(), "hides closes ends ");
}

TEST_F(PreviewTest, OnlyComesToEventsThatWantIt) {
    Open(false);
    EXPECT_EQ(Story(), "");
}

}  // namespace events::postcard
