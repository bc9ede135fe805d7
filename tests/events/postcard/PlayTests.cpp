#include "events/core/api/EventsController.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "tests/FeatureTest.h"

namespace events::postcard {

namespace {

/// The event that ships, as a player meets it: from the local server into the menu, then its cards.
class SeaMail : public FeatureTest {
protected:
    SeaMail() { Assets.clear(); }

    void Meet() {
        Start();
        Settle();
        Game->Get<gameplay::GameProfileManager>().SetLevelsCompleted(gameplay::GameMode::Default, 50);
        ToMenu();
    }
    void ToMenu() {
        services::Modes().Current().OpenMainScreen();
        Settle();
    }
    LiveEvent* Event() {
        for (const auto& event : Game->Get<EventsController>().Events()) {
            if (event && event->Info().Name == "postcard") return event.Get();
        }
        return nullptr;
    }
};

}  // namespace

TEST_F(SeaMail, InvitesOnceAndOpensFromItsInvitation) {
    Meet();
    EXPECT_EQ(Play("shot /tmp/evcp/t0.png"), "");
    EXPECT_EQ(Play("tap @buttons/second\nsettle"), "");
    EXPECT_EQ(Play("shot /tmp/evcp/t1.png"), "");
    EXPECT_EQ(Play("event postcard"), "");
    EXPECT_EQ(Play("tap @bottom/next\nwait 1\ntap @bottom/next\nwait 1\ntap @bottom/next\nwait 1"), "");
    EXPECT_EQ(Play("tap @cell_7\nwait 1\ntap @cell_7\nwait 4\nshot /tmp/evcp/t4.png"), "");
    EXPECT_EQ(Play("background 8d\nwait 2\nshot /tmp/evcp/t5.png"), "");
    EXPECT_EQ(Play("solve\nwait 3\nshot /tmp/evcp/t6.png"), "");
    EXPECT_EQ(Play("tap @buttons/continue\nwait 3\nshot /tmp/evcp/t7.png"), "");
    EXPECT_EQ(Play("back\nwait 3\nshot /tmp/evcp/t8.png"), "");
    EXPECT_EQ(Play("tap @buttons/first\nwait 3\nshot /tmp/evcp/t9.png"), "");
}

}  // namespace events::postcard
