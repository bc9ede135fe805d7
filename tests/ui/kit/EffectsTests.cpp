#include "engine/base/Format.h"
#include "engine/draw/Image.h"
#include "tests/ui/kit/KitTest.h"
#include "ui/effects/Gradient.h"
#include "ui/effects/Lip.h"
#include "ui/effects/ParticleSystemScaleSetter.h"
#include "ui/effects/RawImageUtils.h"
#include "ui/kit/DeviceSpecific.h"
#include "ui/kit/TooltipView.h"
#include "ui/themes/ThemeManager.h"
#include "ui/windows/WindowFadeAnimation.h"

#include <algorithm>

namespace ui {
namespace {

class EffectsTest : public KitTest {
protected:
    engine::Node& _node = _screen.Add("box");
    engine::Rect& _rect = _node.Add<engine::Rect>();
    engine::Image& _image = _node.Add<engine::Image>();

    void SetUp() override { _rect.SetSize({200, 100}); }
    /// The color of the corner nearest to a point, which must be close.
    std::string ColorAt(float x, float y) {
        const auto& corners = _image.BuiltMesh().Vertices;
        const auto distance = [&](const engine::Vertex& v) {
            return (v.Position - engine::Vec2{x, y}).Length();
        };
        const auto nearest =
            std::ranges::min_element(corners, [&](auto& a, auto& b) { return distance(a) < distance(b); });
        return distance(*nearest) < 0.1f ? nearest->Color.ToHex() : "no corner there";
    }
    /// The sum of the triangles: cutting neither loses nor doubles a piece.
    float Area() {
        const auto& mesh = _image.BuiltMesh();
        float area = 0;
        for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
            const auto at = [&](std::size_t k) { return mesh.Vertices[mesh.Indices[i + k]].Position; };
            const engine::Vec2 a = at(1) - at(0), b = at(2) - at(0);
            area += std::abs(a.X * b.Y - a.Y * b.X) / 2;
        }
        return area;
    }
};

constexpr engine::Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};

TEST_F(EffectsTest, ATemplateHasNoRoomForAThousandStops) {
    std::string stops;
    for (int i = 0; i < 1000; ++i) stops += "<item/>";
    const auto read = engine::ReadTemplate(
        "<Node><Image/><Gradient><stops>" + stops + "</stops></Gradient></Node>", "rainbow");
    ASSERT_FALSE(read);
    EXPECT_NE(read.Fault().find("as heavy as so many"), std::string::npos) << read.Fault();
}

TEST_F(EffectsTest, AGradientIsExactAtEachStopInAnyDirection) {
    const struct {
        const char* Name;
        float Angle;
        engine::Vec2 Start, Middle, End;
    } cases[] = {
        {"upwards", 0, {-100, -50}, {-100, -25}, {100, 50}},
        {"to the right", 90, {-100, 50}, {-50, -50}, {100, -50}},
        {"to the right, by three quarters of a turn", 270, {-100, 50}, {-50, -50}, {100, -50}},
        {"to the left", -90, {100, 50}, {50, 50}, {-100, -50}},
        {"slanted", 45, {100, -50}, {100, 25}, {-100, 50}},
    };
    auto& gradient = _node.Add<Gradient>();
    gradient.Stops = {{0, Red, {}}, {0.25f, Green, {}}, {1, Blue, {}}};
    for (const auto& [name, angle, start, middle, end] : cases) {
        SCOPED_TRACE(name);
        gradient.Angle = angle;
        gradient.SetDirty();
        EXPECT_EQ(ColorAt(start.X, start.Y), "#FF0000");
        EXPECT_EQ(ColorAt(middle.X, middle.Y), "#00FF00");
        EXPECT_EQ(ColorAt(end.X, end.Y), "#0000FF");
        EXPECT_NEAR(Area(), 200 * 100, 1);
    }
    gradient.Stops.resize(1);
    gradient.SetDirty();
    EXPECT_EQ(ColorAt(-100, -50), "#FFFFFF") << "one stop changes nothing";
}

TEST_F(EffectsTest, ADirectedGradientLeadsWhereItsAngleSays) {
    const struct {
        const char* Name;
        float Angle;
        bool IgnoreRatio;
        engine::Vec2 Start, End;
    } cases[] = {
        {"upwards", 0, true, {-100, -50}, {-100, 50}},
        {"to the right", 90, true, {-100, 50}, {100, 50}},
        {"downwards", 180, true, {100, 50}, {100, -50}},
        {"from corner to corner", 45, true, {-100, -50}, {100, 50}},
        {"by the true angle", 45, false, {-100, -50}, {100, 50}},
    };
    auto& gradient = _node.Add<Gradient>();
    gradient.Kind = GradientKind::Directed;
    gradient.Stops = {{0, Red, {}}, {1, Blue, {}}};
    for (const auto& [name, angle, ignoreRatio, start, end] : cases) {
        SCOPED_TRACE(name);
        gradient.Angle = angle;
        gradient.IgnoreRatio = ignoreRatio;
        gradient.SetDirty();
        EXPECT_EQ(ColorAt(start.X, start.Y), "#FF0000");
        EXPECT_EQ(ColorAt(end.X, end.Y), "#0000FF");
        EXPECT_EQ(_image.BuiltMesh().Vertices.size(), 4) << "it changes evenly on the whole way";
    }
    EXPECT_EQ(ColorAt(-100, 50), "#B90046");
    gradient.IgnoreRatio = true;
    gradient.SetDirty();
    EXPECT_EQ(ColorAt(-100, 50), "#800080") << "halfway, in any shape";
}

TEST_F(EffectsTest, ATurningThingGoesOnWhereItStopped) {
    auto original = engine::ReadTemplate("<Node><RotatingScript degreePerSecond='-90'/></Node>", "fan");
    ASSERT_TRUE(original) << original.Fault();
    engine::Node& fan = engine::Instantiate(**original, &_screen);
    fan.Rotation = 10;
    _app.Run(5);
    const float stopped = fan.Rotation;
    EXPECT_NEAR(stopped, 10 - 5 * 90, 5);
    fan.SetActive(false);
    _app.Run(3);
    EXPECT_EQ(fan.Rotation, stopped);
    fan.SetActive(true);
    _app.Run(1);
    EXPECT_NEAR(fan.Rotation, stopped - 90, 5);
}

TEST_F(EffectsTest, ARadialGradientFillsAnEllipse) {
    auto& gradient = _node.Add<Gradient>();
    gradient.Kind = GradientKind::Radial;
    gradient.Stops = {{0, Red, {}}, {0.5f, Green, {}}, {2, Blue, {}}};
    gradient.SetDirty();
    EXPECT_EQ(ColorAt(0, 0), "#FF0000");
    EXPECT_EQ(ColorAt(50, 0), "#00FF00");
    EXPECT_EQ(ColorAt(0, 50), "#0000FF") << "beyond the edge counts as the edge";
    const float diagonal = 100 * 50 / std::hypot(100.0f, 50.0f);
    EXPECT_EQ(ColorAt(diagonal, diagonal), "#0000FF");
    EXPECT_NEAR(Area(), engine::Pi * 100 * 50, 50);
}

TEST_F(EffectsTest, AGradientCutFlatKeepsItsColorsInPlace) {
    auto& gradient = _node.Add<Gradient>();
    gradient.Stops = {{0, Red, {}}, {0.5f, Green, {}}, {1, Blue, {}}};
    gradient.VerticalMaximum = 0.75f;
    for (const auto& [kind, area] : {std::pair{GradientKind::Linear, 200 * 75.0f},
             {GradientKind::Radial, 0.8045f * engine::Pi * 100 * 50}}) {
        SCOPED_TRACE(static_cast<int>(kind));
        gradient.Kind = kind;
        gradient.SetDirty();
        EXPECT_NEAR(Area(), area, 50);
    }
    gradient.Kind = GradientKind::Linear;
    gradient.SetDirty();
    EXPECT_EQ(ColorAt(-100, 0), "#00FF00");
    EXPECT_EQ(ColorAt(-100, 25), "#008080");
}

TEST_F(EffectsTest, StopsAndLipsFollowTheTheme) {
    const engine::Node& made = engine::Instantiate(*engine::FindTemplate("kit/background"), &_screen);
    const auto& gradient = *made.Get<Gradient>();
    const auto& lip = *engine::Instantiate(*engine::FindTemplate("kit/card"), &_screen).Get<Lip>();
    EXPECT_EQ(gradient.Stops[1].Color.ToHex(), "#DFE9FB");
    Themes().SetTheme(1);
    EXPECT_EQ(gradient.Stops[1].Color.ToHex(), "#0A1233");
    EXPECT_EQ(lip.Color().ToHex(), "#0C1538");
}

TEST_F(EffectsTest, ALipLiesBelowAndBehind) {
    _node.Add<Lip>().SetColor(Blue);
    EXPECT_EQ(ColorAt(-100, -53), "#0000FF");
    EXPECT_EQ(ColorAt(-100, -50), "#FFFFFF");
    EXPECT_EQ(_image.BuiltMesh().Vertices.front().Color, Blue) << "drawn first";
}

TEST_F(EffectsTest, ParticlesFitTheCameraAndFadeTogether) {
    const auto text = R"(<Node name="win"><ParticleSystemScaleSetter>
        <scaleParams referenceCameraSizeA="5" referenceValueA="1" referenceCameraSizeB="10" referenceValueB="2"/>
        <particleSystems><item system="stars"><fade waitBeforeFadeTime="4.5" fadeTime="1"/></item>
        <item system="stars/sparks"><fade/></item></particleSystems></ParticleSystemScaleSetter>
        <Node name="stars"><Particles playsAtStart="false" loop="true" ratePerSecond="9"/>
        <Node name="sparks"><Particles playsAtStart="false" ratePerSecond="9"/></Node></Node></Node>)";
    const auto original = engine::ReadTemplate(text, "win");
    ASSERT_TRUE(original) << original.Fault();
    auto& setter = *engine::Instantiate(**original).Get<ParticleSystemScaleSetter>();
    const auto& stars = Part<engine::Particles>(setter, "stars");
    const auto& sparks = Part<engine::Particles>(setter, "stars/sparks");
    setter.Setup(12.5f);
    EXPECT_FLOAT_EQ(setter.GetNode().Scale.X, 2.5f);
    setter.PlayParticles();
    _app.Run(4.4);
    EXPECT_FLOAT_EQ(stars.Alpha, 1);
    setter.PauseParticles();
    _app.Run(5);
    EXPECT_FLOAT_EQ(stars.Alpha, 1);
    setter.UnPauseParticles();
    EXPECT_FALSE(sparks.Playing()) << "they had ended";
    setter.PlayParticles();
    _app.Run(1.2);
    EXPECT_FLOAT_EQ(stars.Alpha, 0);
    EXPECT_FLOAT_EQ(sparks.Alpha, 1) << "they begin anew";
    setter.PlayParticles(true);
    EXPECT_FLOAT_EQ(stars.Alpha, 1);
    setter.PauseParticles();
    setter.StopParticles();
    setter.UnPauseParticles();
    EXPECT_FALSE(stars.Playing());
}

TEST(DeviceSpecificTest, EachScreenHasItsValue) {
    const struct {
        const char* Name;
        const char* Device;
        bool IsLandscape;
        int Value;
    } cases[] = {{"phone", "phone", false, 1},
        {"phone turned", "phone", true, 1},
        {"tablet", "tablet", false, 2},
        {"tablet turned", "tablet", true, 3}};
    for (const auto& [name, device, isLandscape, value] : cases) {
        const engine::TestApp app({.Device = device, .IsLandscape = isLandscape});
        EXPECT_EQ((DeviceSpecificValue<int>{1, 2, 3}.Value()), value) << name;
        EXPECT_EQ((DeviceSpecificValue<int>{1, {}, {}}.Value()), 1) << name;
    }
}

TEST(DeviceSpecificTest, AValueSaysWhatIsNarrowAndWhereThatIsMeasured) {
    const struct {
        const char *Value, *Component;
        float Width;
    } cases[] = {{"", "", 20},
        {"widthThreshold='375'", "", 20},
        {"widthThreshold='376'", "", 10},
        {"", "root='..'", 10},
        {"widthThreshold='300'", "root='..'", 20}};
    for (const auto& [value, component, width] : cases) {
        engine::TestApp app;
        RegisterTypes();
        const auto pane = engine::ReadTemplate(
            engine::Format(
                "<Node><Rect size='300 300'/><Node name='child'><Rect/><DeviceSpecificRect {0}><value {1}>"
                "<phone size='20 1'/><narrowPhone size='10 1'/></value></DeviceSpecificRect></Node>"
                "</Node>",
                component,
                value),
            "pane");
        ASSERT_TRUE(pane) << pane.Fault();
        EXPECT_EQ(engine::RectOf(*engine::Instantiate(**pane).Find("child")).Width(), width)
            << value << ' ' << component;
    }
}

TEST(DeviceSpecificTest, ASizeInARowMayBePercentOfIt) {
    for (const auto& [device, width] : {std::pair{"phone", 100.0f}, {"tablet", 48.0f}}) {
        SCOPED_TRACE(device);
        engine::TestApp app({.Device = device});
        RegisterTypes();
        const auto row =
            engine::ReadTemplate(R"(<Node name="row"><Rect size="400 60"/><Row/><Node name="child">
            <DeviceSpecificLayoutSize>
              <width><phone type="percent" value="25"/><tabletPortrait value="48"/></width>
              <height><phone type="percent" value="50"/></height>
            </DeviceSpecificLayoutSize></Node></Node>)",
                "row");
        ASSERT_TRUE(row) << row.Fault();
        engine::Node& made = engine::Instantiate(**row);
        app.Step();
        const engine::Vec2 size = engine::RectOf(*made.Find("child")).Size();
        EXPECT_NEAR(size.X, width, 1e-3f);
        EXPECT_NEAR(size.Y, 30, 1e-3f);
    }
}

TEST_F(EffectsTest, AMovingSceneIsFilmedOnlyWhileItIsShown) {
    const auto film = engine::ReadTemplate(
        "<Node name='film'><RawImageUtils rawImage='picture' targetCamera='stage' targetCameraRoot='stage'"
        " textureScaleFactor='2'/>"
        "<Node name='picture' active='false'><Rect size='150.4 100'/><TextureImage/></Node>"
        "<Node name='stage' active='false' position='1000 0'><Camera clearColor='#FF0000'/></Node></Node>",
        "film");
    ASSERT_TRUE(film) << film.Fault();
    const engine::Node& node = engine::Instantiate(**film, &_screen);
    auto& shown = *node.Get<RawImageUtils>();
    const engine::Node& picture = *node.Find("picture");
    const engine::Node& stage = *node.Find("stage");
    const auto texture = [&] { return picture.Get<engine::TextureImage>()->Texture; };

    shown.RenderOneFrame();
    EXPECT_FALSE(picture.Active() || stage.Active());
    ASSERT_TRUE(texture());
    EXPECT_EQ(texture()->Size(), (engine::Vec2{300, 200}));
    const auto before = texture();

    shown.RenderForSeconds(1);
    EXPECT_TRUE(picture.Active() && stage.Active());
    EXPECT_EQ(texture(), before) << "the size is the same";
    _app.Run(0.7);
    shown.RenderForSeconds(1);
    _app.Run(0.7);
    EXPECT_TRUE(picture.Active()) << "the second call counts anew";
    _app.Run(0.4);
    EXPECT_FALSE(picture.Active() || stage.Active());

    engine::RectOf(picture).SetSize({1.9f, 100});
    shown.StartRender();
    EXPECT_FALSE(picture.Active()) << "too small for a texture";
}

TEST_F(EffectsTest, ATooltipStaysInItsAreaAndLeavesByItself) {
    _rect.SetSize({300, 200});
    auto& tooltip = *engine::Instantiate(*engine::FindTemplate("kit/tooltip"), &_node).Get<TooltipView>();
    const engine::Node& tip = *tooltip.GetNode().Find("tip");
    const engine::Rect& plate = engine::RectOf(tooltip.GetNode());
    const struct {
        const char* Name;
        float X, TipX;
        int Side;  // of the area that the plate touches
    } cases[] = {
        {"in the middle", 10, 10, 0},
        {"near the right side", 110, 110, 1},
        {"beyond the right side", 400, 120, 1},
        {"beyond the left side", -400, -120, -1},
    };
    for (const auto& [name, x, tipX, side] : cases) {
        SCOPED_TRACE(name);
        tooltip.ShowTooltip("Twelve levels", _node.ToWorld({x, 50}));
        _app.Run(0.5);
        EXPECT_NEAR(_node.ToLocal(tip.WorldPosition()).X, tipX, 0.1);
        const float middle = tooltip.GetNode().Position().X;
        EXPECT_NEAR(middle, side == 0 ? x : static_cast<float>(side) * (150 - 4 - plate.Width() / 2), 0.1);
    }
    tooltip.ShowTooltip("Twelve levels", _node.ToWorld({0, 50}));
    _app.Run(3.2);
    EXPECT_TRUE(tooltip.IsShown());
    _app.Run(0.2);
    EXPECT_FALSE(tooltip.IsShown());
    _app.Run(0.3);
    EXPECT_FALSE(tooltip.GetNode().Active());
}

TEST_F(EffectsTest, ACoverHasItsOwnTimeAndCurveForEachWay) {
    const auto read = engine::ReadTemplate(
        "<Node><Image/><WindowFadeAnimation cover='.' fadeAlpha='0.8' duration='0.4' ease='linear'"
        " hideDuration='0.1' hideEase='inQuad'/></Node>",
        "cover");
    ASSERT_TRUE(read) << read.Fault();
    const engine::Node& node = engine::Instantiate(**read, &_screen);
    auto& fade = *node.Get<WindowFadeAnimation>();
    const float& alpha = node.Get<engine::Image>()->Color.A;
    fade.PlayShow([] {}, {});
    EXPECT_FLOAT_EQ(alpha, 0.8f);
    _app.Run(0.2);
    EXPECT_NEAR(alpha, 0.4, 0.01);
    _app.Run(0.3);
    EXPECT_FALSE(node.Active());
    fade.PlayHide([] {}, {});
    _app.Run(0.05);
    EXPECT_NEAR(alpha, 0.2, 0.01);
    _app.Run(0.1);
    EXPECT_FLOAT_EQ(alpha, 0.8f);
}

}  // namespace
}  // namespace ui
