#include "banners/cards/CardList.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/scene/Template.h"
#include "events/preparation/field/Field.h"
#include "events/preparation/points/ProgressCard.h"
#include "events/preparation/strip/StepStrip.h"
#include "shell/startup/AllTypes.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace events::preparation {
namespace {

/// The event's screen with templates that the author of its package has changed.
class OwnPartyTemplates : public testing::Test {
protected:
    OwnPartyTemplates() {
        shell::RegisterAllTypes();
        engine::Paths().ShippedFirst = _assets.Path();
    }
    void Write(const std::string& file, const std::string& text) {
        ASSERT_TRUE(engine::Files().Write(engine::Path(_assets.Path()) / file, text));
    }
    template <class T>
    static T& Make(const std::string& text) {
        return *engine::Instantiate(**engine::ReadTemplate(text, "test")).Get<T>();
    }
    /// An empty field to which things 1 and 2 and light 3 can come, with two kinds of sparks. Without a size,
    /// the things are as large as their picture.
    Field& MakeField(engine::Vec2 size = {}) {
        Write("party/sparkle.xml",
            R"(<Node from="events/preparation/sparkle"><Node name="slow"><Rect/><Particles/></Node></Node>)");
        auto& field = Make<Field>(R"(<Node><Rect size="375 812"/>
            <Field center="center" left="left" right="right" place="place"
                   thing="events/preparation/thing" sparkle="party/sparkle" glow="glow"/>
            <Node name="center"><Image/></Node><Node name="left"><Image/></Node><Node name="right"><Image/></Node>
            <Node name="place"><Rect/></Node><Node name="glow"><Particles/></Node></Node>)");
        const auto look = std::make_shared<FieldLook>();
        look->Background = engine::Assets().Get<engine::Sprite>("icons/home.svg");
        look->LandscapeSize = {100, 100};
        FieldItem& lamp = look->Items.emplace_back();
        lamp.Id = 1;
        lamp.Picture = look->Background;
        lamp.OriginalSize = size;
        look->Items.push_back(lamp);
        look->Items.back().Id = 2;
        look->Lighting = {{.Id = 3, .Name = {}, .Color = engine::Color::White(), .SortingIndex = 1}};
        field.Show(look, {});
        return field;
    }

    engine::TestApp App;

private:
    TempFolder _assets;
};

TEST_F(OwnPartyTemplates, TheStripTakesItsMeasuresFromThem) {
    Write("party/slot.xml",
        R"(<Node name="slot" from="events/preparation/slot"><Rect size="100 0"/>
        <Node name="check"><Node name="long"><Rect pivot="0.5 0" size="1.6 14"/></Node></Node></Node>)");
    auto& strip = Make<StepStrip>(R"(<Node><Rect size="300 112"/><TouchReceiver/>
        <StepStrip list="list" touches="."/><Node name="list" from="kit/list">
        <ScrollView horizontal="true" vertical="false"/><RecyclingList kinds="party/slot"/></Node></Node>)");
    const std::vector<StepData> steps{{StepState::Completed, 1}, {StepState::Current, 0.5f}, {}};
    strip.Show(std::make_shared<FieldLook>(), {steps, 1}, false);
    const auto place = [&](int step) {
        App.Step();
        const engine::Node& slot = strip.SlotOf(step)->GetNode();
        return strip.GetNode().ToLocal(slot.WorldMatrix() * engine::RectOf(slot).Box().Center()).X;
    };
    EXPECT_NEAR(place(1), 0, 0.01f) << "the present step is in the middle";
    EXPECT_NEAR(place(2), 100, 0.01f);
    engine::RectOf(strip.GetNode()).SetWidth(500);
    EXPECT_NEAR(place(1), 0, 0.01f) << "also when the tablet was turned, and the strip is wider";

    strip.SlotOf(0)->DrawCheck();
    App.Run(1);
    EXPECT_EQ(engine::RectOf(*strip.SlotOf(0)->GetNode().Find("check/long")).Height(), 14);
}

TEST_F(OwnPartyTemplates, AllKindsOfSparksComeFromTheShapeOfANewThing) {
    Field& field = MakeField();
    field.Change({}, {1});
    App.Run(1);
    const auto sparks = field.GetNode().Find("place")->AllBelow<engine::Particles>();
    ASSERT_EQ(sparks.size(), 2u);
    for (const engine::Particles* each : sparks) EXPECT_NE(each->ShapePicture, nullptr);
}

TEST_F(OwnPartyTemplates, AThingAsThinAsAStringIsUprightOnceItHasCome) {
    Field& field = MakeField({0.05f, 5});
    field.Change({}, {1});
    App.Run(3);
    const auto& thing = *field.GetNode().Below<FieldThing>();
    ASSERT_LT(engine::RectOf(thing.GetNode()).Size().X, 3);
    EXPECT_EQ(thing.Picture().GetNode().Scale, engine::Vec2(1, 1));
}

TEST_F(OwnPartyTemplates, AStepMayTakeThingsAndLightsAway) {
    Field& field = MakeField();
    const auto after = [&](const std::vector<std::uint32_t>& hide, const std::vector<std::uint32_t>& show) {
        field.Change(hide, show);
        App.Run(5);
        std::string seen;
        for (const auto* thing : field.GetNode().AllBelow<FieldThing>()) {
            if (!thing->GetNode().Active()) continue;
            seen += std::to_string(thing->Item().Id) + (thing->Picture().Material ? " lit " : " ");
        }
        return seen;
    };
    EXPECT_EQ(after({}, {1, 3}), "1 lit ");
    EXPECT_EQ(after({1}, {2}), "2 lit ");
    EXPECT_EQ(after({3}, {}), "2 ");
    EXPECT_EQ(after({2}, {1}), "1 ") << "it may come again";
}

TEST_F(OwnPartyTemplates, AReadyGiftFliesToTheTargetOfItsCard) {
    Write("party/card.xml",
        R"(<Node from="banners/card"><Card target="bag"/><Node name="bag"><Rect pos="90 70"/></Node></Node>)");
    auto& cards = Make<banners::CardList>(R"(<Node from="banners/cards"><Rect size="343 400"/>
        <ScrollView content="list"/><CardList scroll="."/></Node>)");
    cards.Fill(
        {ProgressCard::Of({.Look = std::make_shared<FieldLook>(),
                              .Numbers = {.Next = 1, .Target = 1, .IsStepPassed = true, .NextTarget = 1},
                              .IsMoving = true},
            {.Button = banners::CardButton{banners::CardText::Ready("Look")},
                .Card = engine::Assets().Get<engine::Template>("party/card")})});
    cards.SetIsOnTop(true);
    cards.Reveal();
    engine::Node& card = cards.GetNode().Below<ProgressCard>()->GetNode();
    engine::Vec2 last;
    for (int frame = 0; frame < 300; ++frame) {
        App.Step();
        // The flying gift is a copy beside the card's other parts.
        if (const engine::Node* flying = card.Find("gift")) last = flying->WorldPosition();
    }
    const engine::Vec2 bag = cards.GetNode().Below<banners::Card>()->Target().WorldPosition();
    EXPECT_LT((last - bag).Length(), 2);
    EXPECT_TRUE(engine::FindShown("button/badge")) << "something new waits there";
}

}  // namespace
}  // namespace events::preparation
