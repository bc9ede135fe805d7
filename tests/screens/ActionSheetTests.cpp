#include "services/popups/ActionSheet.h"

#include "tests/screens/GameServices.h"
#include "ui/popups/QuellPopup.h"

#include <gtest/gtest.h>

namespace screens {
namespace {

struct OpenedSheet : GameServices {
    explicit OpenedSheet(const std::string& device) : GameServices({.Device = device}) {
        Windows->Open<ui::QuellPopupController>({.TitleKey = "common_ok"_text});  // the screen below
        OpenAtNewButton();
    }
    void OpenAtNewButton() {
        const auto button = engine::Assets().Get<engine::Template>("kit/button");
        Button = engine::Instantiate(*button, &Windows->GetNode());
        engine::RectOf(*Button).SetSize({200, 50});
        Windows->Open<services::ActionSheetWindowController>(
            {.Anchor = Button,
                .Continue = [this] { Chosen += "continue "; },
                .Restart = [this] { Chosen += "restart "; }},
            {.IsPopup = true});
    }
    float LowerEdge() const {
        const engine::Node& sheet = *engine::FindShown("sheet");
        return engine::MiddleOf(sheet).Y - engine::RectOf(sheet).Height() / 2;
    }
    bool IsOpen() const { return Windows->IsOpened<services::ActionSheetWindowController>(); }

    engine::Ref<engine::Node> Button;
    std::string Chosen;
};

TEST(ActionSheet, RisesFromTheEdgeOfAPhone) {
    OpenedSheet sheet("phone");
    sheet.App.Step(0.001);
    EXPECT_NEAR(sheet.LowerEdge(), -engine::RectOf(*engine::FindShown("sheet")).Height(), 2);
    sheet.App.Run(0.31);
    const float inset = sheet.App.Device().SafeArea().Y / sheet.App.Device().Scale();
    EXPECT_NEAR(sheet.LowerEdge(), inset + 4, 0.5);
}

TEST(ActionSheet, StandsAboveTheButtonOnATablet) {
    OpenedSheet sheet("tablet");
    sheet.App.Step(0.001);
    const engine::Vec2 button = engine::MiddleOf(*sheet.Button);
    EXPECT_NEAR(sheet.LowerEdge(), button.Y + 25 + 8 - 10, 0.5) << "it comes from a little below";
    EXPECT_NEAR(engine::MiddleOf(*engine::FindShown("sheet")).X, button.X, 0.5);
    sheet.App.Run(0.5);
    EXPECT_NEAR(engine::MiddleOf(*engine::FindShown("sheet")).X, button.X, 0.5);
    EXPECT_EQ(engine::RectOf(*engine::FindShown("sheet")).Width(), engine::RectOf(*sheet.Button).Width())
        << "nothing that it covers shows beside it";
    EXPECT_NEAR(sheet.LowerEdge(), button.Y + 25 + 8, 0.5);

    const auto& play = *sheet.Button->Get<engine::Button>();
    EXPECT_FALSE(play.Interactable()) << "a tap there only closes the sheet";
    sheet.App.Tap("sheet/cancel");
    sheet.App.Run(1);
    EXPECT_TRUE(play.Interactable());

    sheet.OpenAtNewButton();
    sheet.App.Run(0.5);
    engine::Destroy(*sheet.Button);
    sheet.App.Tap("sheet/cancel");
    sheet.App.Run(1);
    sheet.OpenAtNewButton();
    sheet.App.Run(0.5);
    EXPECT_FALSE(sheet.Button->Get<engine::Button>()->Interactable()) << "the last one is gone";
}

TEST(ActionSheet, CanDoWithoutARow) {
    using Row = services::ActionSheetButtonType;
    OpenedSheet sheet("phone");
    auto& window = *sheet.Windows->GetController<services::ActionSheetWindowController>();
    sheet.App.Run(0.5);
    const float edge = sheet.LowerEdge(), height = engine::RectOf(*engine::FindShown("sheet")).Height();
    EXPECT_FALSE(window.SetItemActive(Row::Undefined, false));
    EXPECT_TRUE(window.SetItemActive(Row::Restart, false));
    EXPECT_EQ(engine::FindShown("sheet/restart"), nullptr);
    EXPECT_EQ(engine::RectOf(*engine::FindShown("sheet")).Height(), height - 50 - 11) << "at once";
    EXPECT_NEAR(sheet.LowerEdge(), edge, 0.1);
    EXPECT_TRUE(window.SetItemActive(Row::Restart, true));
    EXPECT_EQ(engine::RectOf(*engine::FindShown("sheet")).Height(), height);
}

TEST(ActionSheet, DoesOneThingForTwoTaps) {
    OpenedSheet sheet("phone");
    sheet.App.Run(0.5);
    sheet.App.Tap("sheet/restart");
    EXPECT_EQ(sheet.Chosen, "") << "the click is heard first";
    sheet.App.Tap(engine::MiddleOf(*engine::FindShown("sheet/continue")));
    sheet.App.Run(1);
    EXPECT_EQ(sheet.Chosen, "restart ");
    EXPECT_TRUE(sheet.IsOpen()) << "the level that starts takes it along";
}

TEST(ActionSheet, AnyWayOutChoosesNothing) {
    const std::function<void(OpenedSheet&)> ways[] = {
        [](OpenedSheet& sheet) { sheet.App.Tap("sheet/cancel"); },
        [](OpenedSheet& sheet) {
            sheet.App.Tap({100, 600});
        },
        [](OpenedSheet& sheet) { sheet.App.Back(); },
    };
    for (const auto& leave : ways) {
        OpenedSheet sheet("phone");
        sheet.App.Run(0.5);
        leave(sheet);
        sheet.App.Run(1);
        EXPECT_FALSE(sheet.IsOpen());
        EXPECT_EQ(sheet.Chosen, "");
    }
}

}  // namespace
}  // namespace screens
