#include "engine/DrawAhead.h"
#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/device/RawInput.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/draw/KeptDrawings.h"
#include "engine/draw/Masks.h"
#include "engine/draw/Material.h"
#include "engine/draw/MeshView.h"
#include "engine/draw/Particles.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sharpness.h"
#include "engine/draw/SpritePages.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/run/Derived.h"
#include "engine/run/Frame.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/text/Font.h"
#include "engine/tween/Tween.h"
#include "tests/TempFolder.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <gtest/gtest.h>

namespace engine {
namespace {

const Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, White;

/// A screen of 320 by 568 units, two pixels each. Places count from its middle, those of inner boxes from
/// the lower left corner of the box around them.
class DrawTest : public testing::Test {
protected:
    DrawTest() {
        Screen().Overlay = nullptr;  // no status bar
        _root = &Scenes().Top().Add("root");
        _root->Add<CanvasScaler>();
        _app.Step();
    }
    Node& AddBox(Node& parent, Box box, Color color, const char* sprite = nullptr) {
        Node& node = parent.Add("box");
        auto& image = node.Add<Image>();
        Rect& rect = image.RectNow();
        rect.Pivot = {0, 0};
        rect.SizeDelta = box.Size();
        node.SetPosition(box.Min());
        image.SetColor(color);
        if (sprite) image.SetSprite(Assets().Get<Sprite>(sprite));
        return node;
    }
    void Draw() { _picture = TakeScreenshot(); }
    /// As "#RRGGBB", for readable failures.
    std::string At(float x, float y) const {
        const std::uint32_t c = _picture.At(static_cast<int>(320 + x * 2), static_cast<int>(568 + y * 2));
        const auto part = [c](int shift) { return static_cast<float>(c >> shift & 255) / 255; };
        return Color{part(0), part(8), part(16), 1}.ToHex();
    }

    TestApp _app{{.Device = "narrow"}};
    Node* _root = nullptr;
    Pixels _picture;
};

TEST_F(DrawTest, ACanvasWithAnOrderLeavesItsPlaceAndTheClipsAboveIt) {
    Node& below = AddBox(*_root, {0, 0, 40, 40}, Red);
    below.Add<ClipRect>();
    Node& raised = AddBox(below, {20, 20, 40, 40}, Green);
    Node& sibling = AddBox(*_root, {30, 0, 40, 40}, Blue);
    Draw();
    EXPECT_EQ(At(25, 25), "#00FF00");
    EXPECT_EQ(At(35, 25), "#0000FF") << "later siblings lie on top";
    EXPECT_EQ(At(25, 50), "#000000") << "clipped by its parent";

    raised.Add<Canvas>().IsFree = true;
    Draw();
    EXPECT_EQ(At(35, 25), "#0000FF") << "a free one keeps its place";
    EXPECT_EQ(At(25, 50), "#00FF00");

    raised.Get<Canvas>()->Order = 1;
    raised.Get<Canvas>()->IsFree = false;
    Draw();
    EXPECT_EQ(At(35, 25), "#00FF00");
    EXPECT_EQ(At(25, 50), "#00FF00");

    sibling.Add<Canvas>().Order = 1;
    Draw();
    EXPECT_EQ(At(35, 25), "#0000FF") << "equal orders keep the tree's";

    raised.Get<Canvas>()->Order = -1;
    Draw();
    EXPECT_EQ(At(25, 25), "#FF0000");
}

TEST_F(DrawTest, MasksCutInsideOneAnother) {
    Node& outer = AddBox(*_root, {0, 0, 60, 60}, Red);
    outer.Add<ShapeMask>();
    Node& hole = AddBox(outer, {20, 20, 20, 20}, White);
    auto& mask = hole.Add<ShapeMask>();
    mask.ShowGraphic = false;
    mask.Inverted = true;
    Node& inHole = AddBox(hole, {-20, -20, 100, 40}, Green);
    inHole.Add<ShapeMask>();
    AddBox(inHole, {0, 0, 10, 100}, Blue);
    AddBox(*_root, {70, 0, 10, 10}, White);
    Draw();
    EXPECT_EQ(At(5, 5), "#0000FF") << "inside all three";
    EXPECT_EQ(At(15, 5), "#00FF00");
    EXPECT_EQ(At(30, 30), "#FF0000") << "the hole shows what lies below";
    EXPECT_EQ(At(5, 50), "#FF0000") << "cut by the innermost shape";
    EXPECT_EQ(At(65, 5), "#000000") << "cut by the outermost shape";
    EXPECT_EQ(At(75, 5), "#FFFFFF") << "masks end with their subtree";
}

TEST_F(DrawTest, EverythingBelowAMirroredNodeIsMirrored) {
    Node& window = AddBox(*_root, {0, 0, 0, 0}, White);
    window.Scale.X = -1;
    Node& view = AddBox(window, {10, 0, 40, 20}, Red);
    view.Add<ClipRect>();
    AddBox(view, {30, 0, 40, 20}, Green);
    Draw();
    EXPECT_EQ(At(-20, 10), "#FF0000");
    EXPECT_EQ(At(-45, 10), "#00FF00");
    EXPECT_EQ(At(-55, 10), "#000000");
}

TEST_F(DrawTest, AlphaMultipliesDownAndColoursStayTrueOnTransparentTextures) {
    Node& group = AddBox(*_root, {0, 0, 20, 20}, White);
    group.Add<CanvasGroup>().Alpha = 0.5f;
    AddBox(group, {30, 0, 20, 20}, Red.WithAlpha(0.5f));

    // The same red at half strength, but by way of a camera's transparent texture.
    Node& far = Scenes().Top().Add("far");
    far.SetPosition({1000, 0});
    AddBox(far, {-5, -5, 10, 10}, Red.WithAlpha(0.5f));
    Camera& camera = far.Add("camera").Add<Camera>();
    camera.Target = RenderTexture::Make(16, 16);
    Node& screen = _root->Add("screen");
    auto& picture = screen.Add<TextureImage>();
    picture.SetTexture(camera.Target);
    RectOf(screen).SizeDelta = {20, 20};
    RectOf(screen).Pos = {-50, 0};
    Draw();
    EXPECT_EQ(At(10, 10), "#808080");
    EXPECT_EQ(At(40, 10), "#400000");
    EXPECT_EQ(At(-50, 0), "#800000");

    camera.SetEnabled(false);
    picture.Live = camera;
    Draw();
    EXPECT_EQ(At(-50, 0), "#800000");
    screen.Add<CanvasGroup>().Alpha = 0.5f;
    Draw();
    EXPECT_EQ(At(-50, 0), "#400000");
}

TEST_F(DrawTest, PicturesAreSharpWhereverTheLayoutPutsThem) {
    const struct {
        const char* Name;
        Vec2 Size;
        Vec2 Pos;
        ImageKind Kind;
        float Scale = 1;
    } cases[] = {
        {"whole pixels", {40, 40}, {0, 0}, ImageKind::Simple},
        {"between two pixels", {40, 40}, {0.25f, 0.25f}, ImageKind::Simple},
        {"a third of a pixel too wide", {40.17f, 40}, {0.1f, 0}, ImageKind::Sliced},
        {"repeated", {48, 48}, {0.2f, 0.2f}, ImageKind::Tiled},
        {"enlarged", {20, 20}, {0, 0}, ImageKind::Simple, 2},
    };
    for (const auto& [name, size, pos, kind, scale] : cases) {
        SCOPED_TRACE(name);
        Node& node = AddBox(*_root, {pos, size}, White, "gallery/square.svg");
        node.Scale = {scale, scale};
        node.Get<Image>()->Kind = kind;
        Draw();
        // Only the two colours of the picture: whatever was blurred would lie between them.
        int others = 0, inks = 0;
        for (const std::uint32_t color : _picture.Part(310, 558, 120, 120).Colors) {
            inks += color == 0xFFFFFFFF;
            others += color != 0xFFFFFFFF && color != 0xFF0000FF && color != 0xFF000000;
        }
        EXPECT_EQ(others, 0);
        EXPECT_GT(inks, 1000);
        Destroy(node);
    }
}

TEST_F(DrawTest, APictureWithFineColorsIsAsLightAsInOtherPrograms) {
    constexpr char png[] = "\211PNG\r\n\032\n\0\0\0\rIHDR\0\0\0\001\0\0\0\001\020\0\0\0\0j\356G\026\0\0\0\013"
                           "IDATx\234chh\0\0\001\203\001\001\030\065\042\025\0\0\0\0IEND\256B`\202";
    std::string file(png, sizeof(png) - 1);  // one pixel with 16 bits for its color
    const auto gray = ReadPng(file);
    ASSERT_TRUE(gray) << gray.Fault();
    EXPECT_EQ(gray->At(0, 0), 0xFF808080);
    file[28] = 1;  // interlaced
    EXPECT_EQ(ReadPng(file).Fault(), "an interlaced picture can't have 16 bits for each color");
}

TEST_F(DrawTest, APartOfASheetShowsNothingOfItsNeighbours) {
    // Two squares of 4 pixels side by side.
    Pixels sheet{8, 4, {}};
    for (int i = 0; i < 32; ++i) sheet.Colors.push_back(i % 8 < 4 ? 0xFF0000FF : 0xFF00FF00);
    Paths().Shipped = _app.Data() + "/assets";
    ASSERT_TRUE(Files().Write(Paths().Shipped / "ui/sheet.png", ToPng(sheet)));
    ASSERT_TRUE(Files().Write(Paths().Shipped / "ui/sheet.png.xml",
        "<Picture><parts><item key='red' box='0 0 4 4'/>"
        "<item key='green' box='4 0 4 4'/></parts></Picture>"));

    AddBox(*_root, {0, 0, 40, 40}, White, "ui/sheet.png#green");
    AddBox(*_root, {-50, 0, 40, 40}, White, "ui/sheet.png#red");
    Draw();
    EXPECT_EQ(At(0.2f, 20), "#00FF00");
    EXPECT_EQ(At(39.5f, 20), "#00FF00");
    EXPECT_EQ(At(-10.5f, 20), "#FF0000");
    EXPECT_EQ(Assets().Get<Sprite>("ui/sheet.png#red")->NativeSize(), (Vec2{4, 4}));
    EXPECT_THROW(Assets().Get<Sprite>("ui/sheet.png#blue"), AssetError);
}

TEST_F(DrawTest, APartOfAVectorSheetMayBeShownLarge) {
    Paths().Shipped = _app.Data() + "/assets";
    ASSERT_TRUE(Files().Write(Paths().Shipped / "ui/sheet.svg",
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 512 8'>"
        "<path fill='#f00' d='M0 0h8v8H0z'/><path fill='#0f0' d='M8 0h504v8H8z'/></svg>"));
    ASSERT_TRUE(Files().Write(Paths().Shipped / "ui/sheet.svg.xml",
        "<Picture><parts><item key='red' box='0 0 8 8'/></parts></Picture>"));
    AddBox(*_root, {0, 0, 80, 80}, White, "ui/sheet.svg#red");
    Draw();
    EXPECT_EQ(At(40, 40), "#FF0000");
}

TEST_F(DrawTest, APartFarIntoAVectorSheetIsFoundInEverySize) {
    Paths().Shipped = _app.Data() + "/assets";
    ASSERT_TRUE(Files().Write(Paths().Shipped / "ui/sheet.svg",
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 400 10'>"
        "<path fill='#0f0' d='M0 0h400v10H0z'/><path fill='#f00' d='M370 0h10v10h-10z'/></svg>"));
    ASSERT_TRUE(Files().Write(Paths().Shipped / "ui/sheet.svg.xml",
        "<Picture><parts><item key='red' box='370 0 10 10'/></parts></Picture>"));
    // The sheet would be 14.4 pixels high: it is 14, and as much narrower.
    const SpriteImage drawn = Assets().Get<Sprite>("ui/sheet.svg#red")->At(1.44f);
    const Vec2 page = drawn.Texture->Size();
    AddBox(*_root, {0, 0, 14, 14}, White)
        .Get<Image>()
        ->SetSprite(Sprite::Make(drawn.Texture, Box(drawn.Uv.Min() * page, drawn.Uv.Size() * page)));
    Draw();
    EXPECT_EQ(At(7, 7), "#FF0000");
}

TEST_F(DrawTest, APictureIsSharpWhateverSizesItHadBefore) {
    Paths().Shipped = _app.Data() + "/assets";
    ASSERT_TRUE(Files().Write(Paths().Shipped / "ui/halves.svg",
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 10 10'>"
        "<path fill='#0f0' d='M0 0h10v10H0z'/><path fill='#f00' d='M0 0h5v10H0z'/></svg>"));
    const auto sprite = Assets().Get<Sprite>("ui/halves.svg");
    for (int i = 0; i < 20; ++i) {
        (void)sprite->At(0);  // a bar that stands at nothing while its color changes
        (void)sprite->At(1 + static_cast<float>(i) / 20);  // a window that is dragged larger
    }
    EXPECT_EQ(sprite->At(4).Texture->Width() * sprite->At(4).Uv.Width, 40);
}

TEST_F(DrawTest, ACakeIsCutClockwiseFromItsOrigin) {
    Node& cake = AddBox(*_root, {-20, -20, 40, 40}, Red);
    Image& image = *cake.Get<Image>();
    image.Kind = ImageKind::Radial;
    const struct {
        int Origin;
        Vec2 In, Out;
    } cases[] = {{0, {-10, -10}, {10, -10}},
        {1, {10, -10}, {10, 10}},
        {2, {10, 10}, {-10, 10}},
        {3, {-10, 10}, {-10, -10}}};
    for (const auto& [origin, in, out] : cases) {
        SCOPED_TRACE(origin);
        image.Origin = origin;
        image.Fill = 0.25f;
        image.MarkDirty();
        Draw();
        EXPECT_EQ(At(in.X, in.Y), "#FF0000");
        EXPECT_EQ(At(out.X, out.Y), "#000000");
    }
}

/// A zoomed board is larger than the screen.
TEST_F(DrawTest, AMeshIsSeenWhicheverPartIsInView) {
    const auto mesh = std::make_shared<Mesh>();
    mesh->Corners = {{{-900, -900}}, {{-900, 900}}, {{900, 900}}, {{900, -900}}};
    mesh->Indices = {0, 1, 2, 2, 3, 0};
    mesh->Changed();
    Node& board = _root->Add("board");
    board.Add<MeshView>().Mesh = mesh;
    for (const Vec2 place : {Vec2{0, 0}, {890, 0}, {-890, 0}, {0, 890}, {0, -890}}) {
        board.SetPosition(place);
        Draw();
        EXPECT_EQ(At(0, 0), "#FFFFFF") << place.X << ", " << place.Y;
    }
}

TEST_F(DrawTest, AStillPictureIsNotDrawnAgain) {
    Node& box = AddBox(*_root, {0, 0, 20, 20}, Red);
    box.Add<ShapeMask>();
    AddBox(box, {10, 10, 20, 20}, White);
    EXPECT_TRUE(Screen().Draw());
    EXPECT_FALSE(Screen().Draw());
    box.Get<Image>()->SetColor(Green);
    EXPECT_TRUE(Screen().Draw());
    EXPECT_FALSE(Screen().Draw());
    box.Get<Image>()->CrossFade(Blue, 0.5f, false, true);
    _app.Run(0.25);
    EXPECT_TRUE(Screen().Draw());
}

TEST_F(DrawTest, TheLastPictureStaysUntilTheNextSceneIsThere) {
    AddBox(*_root, {0, 0, 20, 20}, Red);
    Screen().Draw();
    After(App::Current(), 0.01f, [this] {
        Scenes().Load("gallery/scene");
        Destroy(*_root);
    });
    Frames().Run(0.02, true);
    ASSERT_TRUE(Scenes().IsChanging());
    EXPECT_TRUE(Screen().Draw()) << "the screen was empty for a moment";
}

TEST_F(DrawTest, WhatACoverHidesIsNotDrawn) {
    constexpr Box whole{-200, -300, 400, 600};
    AddBox(*_root, whole, Red);
    Node& cover = AddBox(*_root, whole, Green);
    auto& image = *cover.Get<Image>();
    const auto drawn = [] {
        Screen().Draw();
        return Screen().Vertices();
    };
    EXPECT_EQ(drawn(), 4u) << "the cover alone";
    image.SetColor(Green.WithAlpha(0));
    EXPECT_EQ(drawn(), 4u) << "the box alone";
    image.SetColor(Green.WithAlpha(0.9f));
    EXPECT_EQ(drawn(), 8u) << "it shines through";
    image.SetColor(Green);
    cover.SetPosition({0, -300});
    EXPECT_EQ(drawn(), 8u) << "seen beside the cover";
    cover.SetPosition(whole.Min());
    Pixels photo{300, 300, std::vector<std::uint32_t>(300 * 300, 0xFFFFFFFF)};
    image.SetSprite(Sprite::Make(SpritePages().Add(photo).Texture));
    EXPECT_EQ(drawn(), 4u) << "the picture alone";
    photo.Colors[0] = 0;
    image.SetSprite(Sprite::Make(SpritePages().Add(photo).Texture));
    EXPECT_EQ(drawn(), 8u) << "seen through the picture's hole";
    image.SetSprite(nullptr);
    image.Kind = ImageKind::Radial;
    image.SetFill(0.9f);
    EXPECT_GT(drawn(), 8u) << "seen through a gap";
}

// Each draw call takes a slow phone's time.
TEST_F(DrawTest, PicturesAndColorsAreDrawnInOneGo) {
    AddBox(*_root, {0, 0, 20, 20}, White, "gallery/square.svg");
    AddBox(*_root, {30, 0, 20, 20}, Red).Get<Image>()->Kind = ImageKind::Radial;  // of more triangles
    AddBox(*_root, {60, 0, 20, 20}, White, "gallery/sun.svg");
    Screen().Draw();
    EXPECT_EQ(Screen().Draws(), 1u);
}

TEST_F(DrawTest, WhatNobodyShowsLeavesTheGraphicsCard) {
    auto texture = Texture::Make(8, 8, TextureFormat::Rgba8);
    const unsigned id = texture->Id();
    EXPECT_TRUE(glIsTexture(id));
    texture = nullptr;
    EXPECT_FALSE(glIsTexture(id));
}

TEST_F(DrawTest, ParticlesAreBornInTimeAndDie) {
    Node& node = _root->Add("sparks");
    node.Add<Rect>();
    auto& sparks = node.Add<Particles>();
    sparks.RatePerSecond = 20;
    sparks.Lifetime = {0.5f, 0.5f};
    sparks.Bursts = {{0.2f, 5}};
    sparks.Play();
    _app.Run(0.3);
    EXPECT_EQ(sparks.Count(), 11u);
    Draw();
    EXPECT_EQ(At(0, 0), "#FFFFFF") << "they can be seen";
    sparks.Pause();
    _app.Run(1);
    EXPECT_EQ(sparks.Count(), 11u);
    sparks.Play();
    _app.Run(2);
    EXPECT_EQ(sparks.Count(), 0u);
    EXPECT_FALSE(sparks.Playing());
    sparks.Play();
    _app.Run(0.3);
    node.SetActive(false);
    node.SetActive(true);
    EXPECT_EQ(sparks.Count(), 0u) << "nothing is left of them when their window is shown again";
}

TEST(Window, ShowsTheDeviceAndHandsOnWhatThePlayerDoes) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    {
        TestApp app({.Device = "narrow"});
        Window& window = OpenWindow(app.Device(), "test");
        std::vector<RawPointer> seen;
        RawEvents().Pointer.Add(App::Current(), [&](const RawPointer& pointer) { seen.push_back(pointer); });
        std::string typed;
        RawEvents().Text.Add(App::Current(), [&](const std::string& text) { typed += text; });
        RawEvents().Key.Add(App::Current(), [&](const RawKey& key) { typed += SDL_GetKeyName(key.Code); });
        Frames().Run(0.1, true);
        EXPECT_FALSE(Screen().Texture()) << "it goes straight into the window";

        EXPECT_TRUE(SDL_IsScreenSaverEnabled()) << "the display may go dark as usual";
        app.Device().Sleep = SleepMode::Never;
        Frames().Run(0.1, true);
        EXPECT_FALSE(SDL_IsScreenSaverEnabled());

        int width = 0, height = 0;
        SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
        SDL_Event press{};
        press.type = SDL_MOUSEBUTTONDOWN;
        press.button.button = SDL_BUTTON_LEFT;
        press.button.x = width / 4;
        press.button.y = height / 4;
        SDL_Event minimize{};
        minimize.type = SDL_WINDOWEVENT;
        minimize.window.event = SDL_WINDOWEVENT_MINIMIZED;
        SDL_PushEvent(&minimize);
        SDL_PushEvent(&press);  // only brings the game back
        SDL_PushEvent(&press);
        press.type = SDL_MOUSEBUTTONUP;
        SDL_PushEvent(&press);
        SDL_Event wheel{};
        wheel.type = SDL_MOUSEWHEEL;
        wheel.wheel.y = -2;
        wheel.wheel.preciseY = -2;
        SDL_PushEvent(&wheel);
        SDL_Event key{};
        key.type = SDL_KEYDOWN;
        for (const int code : {SDLK_LEFT, SDLK_F2}) {
            key.key.keysym.sym = code;
            SDL_PushEvent(&key);
        }
        SDL_Event letter{};
        letter.type = SDL_TEXTINPUT;
        letter.text.text[0] = 'a';
        // From 2.32.50 on, SDL 2 is a layer on SDL 3, and dies of a text that a program pushes.
        SDL_version version{};
        SDL_GetVersion(&version);
        const bool takesText = version.patch < 50;
        if (takesText) SDL_PushEvent(&letter);
        Frames().Run(0.1, true);
        ASSERT_EQ(seen.size(), 3u);
        EXPECT_EQ(seen[0].Phase, PointerPhase::Down);
        EXPECT_NEAR(seen[0].Position.X, 160, 3);
        EXPECT_NEAR(seen[0].Position.Y, 852, 3);
        EXPECT_EQ(seen[1].Phase, PointerPhase::Up);
        EXPECT_EQ(seen[2].Wheel.Y, -2);
        EXPECT_EQ(typed, takesText ? "LeftF2a" : "LeftF2");
        EXPECT_FALSE(app.Device().InBackground());
        EXPECT_EQ(app.Device().Size(), (Vec2{1136, 640})) << "F2 turns it";
        EXPECT_GT(window.Pixels().X, window.Pixels().Y);
        app.Device().Turn();  // by the game, between two frames
        Frames().Run(0.1, true);
        EXPECT_LT(window.Pixels().X, window.Pixels().Y);

        SDL_Rect display{};
        SDL_GetDisplayUsableBounds(0, &display);
        SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), display.w, display.h);
        app.Device().Turn();
        Frames().Run(0.1, true);
        EXPECT_EQ(window.Pixels().Y, display.h) << "a maximized window stays as it is";
        SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), width, height);
        Frames().Run(0.1, true);
        EXPECT_GT(window.Pixels().X, window.Pixels().Y) << "a restored one is turned, too";

        SDL_Event close{};
        close.type = SDL_QUIT;
        SDL_PushEvent(&close);
        Frames().Run(0.1, true);
        EXPECT_TRUE(app.Device().HasQuit());
    }
    unsetenv("SDL_VIDEODRIVER");
}

/// Drawn straight into a window of another shape, the picture has bars beside it.
TEST(Window, AMaskCutsAtItsPlaceInAWindowWithBars) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    {
        TestApp app({.Device = "narrow"});
        Window& window = OpenWindow(app.Device(), "test");
        const Vec2 size = window.Pixels();  // SDL doesn't enlarge the memory of a window that nobody sees
        SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), static_cast<int>(size.X), static_cast<int>(size.Y / 2));
        Node& root = Scenes().Top().Add("root");
        root.Add<CanvasScaler>();
        Node& half = root.Add("half");
        half.Add<Image>().SetColor(Red);
        half.Add<ShapeMask>();
        RectOf(half).Anchors = {{0, 0}, {0.5f, 1}};
        half.Add("all").Add<Image>().SetColor(Green);
        RectOf(*half.Find("all")).SizeDelta = {2000, 2000};
        Frames().Run(0.1, true);
        ASSERT_FALSE(Screen().Texture()) << "it didn't go straight into the window";
        const Box picture = window.PictureBox();
        ASSERT_GT(picture.X, 50);
        const auto at = [&](float x) {
            std::uint32_t color = 0;
            const Vec2 place = picture.Min() + picture.Size() * Vec2{x, 0.5f};
            glReadPixels(static_cast<int>(place.X),
                static_cast<int>(place.Y),
                1,
                1,
                GL_RGBA,
                GL_UNSIGNED_BYTE,
                &color);
            return color & 0xFFFFFF;
        };
        EXPECT_EQ(at(0.02f), 0x00FF00u);
        EXPECT_EQ(at(0.48f), 0x00FF00u);
        EXPECT_EQ(at(0.52f), 0u);
    }
    unsetenv("SDL_VIDEODRIVER");
}

/// In a small window pages are small, too, and the splash's is the smallest.
TEST(SpritePages, APictureAsWideAsTheSplashsPageGoesToAnother) {
    {  // Who draws without a window keeps the driver loaded. Unloaded with the window, it seems to leak.
        TestApp app;
        app.Step();
        TakeScreenshot();
    }
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    {
        TestApp app({.Device = "narrow"});
        OpenWindow(app.Device(), "test");
        app.Step();
        ASSERT_LT(Sharpness().PixelsPerUnit(), 1.5f);
        SpritePages pages;
        const auto add = [&](int width) {
            return pages.Add({width, 8, std::vector<std::uint32_t>(static_cast<std::size_t>(width) * 8)});
        };
        const SpriteImage icon = add(8), wide = add(SpritePages::LargestPicture);
        EXPECT_LE(wide.Uv.Max().X, 1);
    }
    unsetenv("SDL_VIDEODRIVER");
}

/// What the first start has drawn serves the next one. Whoever has damaged it meanwhile costs only time.
TEST(KeptDrawings, AreTheSameAgainAndDrawnAnewWhenDamaged) {
    constexpr std::string_view ball =
        R"(<svg width="100" height="80"><circle cx="50" cy="40" r="30" fill="#E39A1B" opacity="0.7"/></svg>)";
    const TempFolder data;
    const auto start = [&](const std::string* kept) {
        TestApp app({.Data = data.Path()});
        const Path file = Paths().Cache / "derived";
        EXPECT_TRUE(!kept || Files().Write(file, *kept));
        std::vector<std::uint32_t> colors = DrawKeptSvg(ball, 2)->Colors;
        const FontFile& font = Assets().Get<Font>("fonts/default")->Main();
        EXPECT_FALSE(font.Draw(font.GlyphOf('A')).Field.Pixels.empty());
        app.Step();
        EXPECT_EQ(DrawKeptSvg(ball, 2)->Colors, colors);
        return std::pair(std::move(colors), Files().Read(file).ValueOr(""));
    };
    const auto [colors, whole] = start(nullptr);
    EXPECT_EQ(colors, DrawSvg(ball, 2)->Colors);
    ASSERT_GT(whole.size(), 1000u);
    EXPECT_EQ(start(&whole), std::pair(colors, whole));
    std::string flipped = whole, foreign = whole;
    flipped[whole.size() / 2] ^= 1;
    foreign[0] ^= 1;  // another build's
    for (const std::string& kept : {flipped, foreign, whole + "more", whole.substr(0, 400), std::string()}) {
        EXPECT_EQ(start(&kept), std::pair(colors, whole)) << kept.size();
    }
}

TEST(KeptDrawings, AScreenOpensWithoutDrawingItsPicturesAndLetters) {
    TestApp app;
    const auto keptBytes = [&app] {
        app.Step();
        app.Step();  // writes what other threads have made meanwhile
        return Files().Size(Paths().Cache / "derived").ValueOr(0);
    };
    Derived().Keep("from an earlier screen", "as it was");
    const auto playing = std::make_shared<int>();
    DrawAhead(playing);
    const auto ahead = keptBytes();
    DrawAhead(playing);  // as the next start does, when all is there
    // The size in which a picture is shown is computed, so it's never quite the natural one.
    Assets().Get<Sprite>("dailychallenge/pictures/daily-1.svg")->At(Sharpness().PixelsPerUnit() * 0.9999998f);
    const FontFile& font = Assets().Get<Font>("fonts/bold")->Main();
    EXPECT_FALSE(font.Draw(font.GlyphOf('A')).Field.Pixels.empty());
    EXPECT_EQ(keptBytes(), ahead);
}

TEST(KeptDrawings, APhotoDoesNotFillTheirFile) {
    TestApp app;
    Pixels photo{200, 200, {}};
    for (std::uint32_t i = 0; i < 200 * 200; ++i) photo.Colors.push_back(0xFF000000 | i * 2654435761u >> 8);
    EXPECT_EQ(ReadKeptPng(ToPng(photo))->Colors, photo.Colors);
    app.Step();
    EXPECT_LT(Files().Size(Paths().Cache / "derived").ValueOr(0), 1000u);
}

TEST(KeptDrawings, ThoseKeptAheadLeaveRoomForOthers) {
    TestApp app;
    for (std::uint32_t day = 0; day < 4; ++day) {
        Pixels sky{1000, 2000, std::vector(2'000'000, 0xFF000000 | day)};
        for (std::uint32_t i = 0; i < 980'000; ++i) sky.Colors[i] += i << 4;
        KeepPng(ToPng(sky));
    }
    const auto size = [&app] {
        app.Step();
        app.Step();
        return Files().Size(Paths().Cache / "derived").ValueOr(0);
    };
    EXPECT_GT(size(), 3u << 20);
    EXPECT_LT(size(), 12u << 20) << "each start would begin a new file, and draw the whole game anew";
    Derived().Keep("what a screen needs", std::string(3 << 20, ' '));
    const auto full = size();
    const auto playing = std::make_shared<int>();
    DrawAhead(playing);
    EXPECT_EQ(size(), full) << "it would count as done, and never go on when there is room";
}

}  // namespace
}  // namespace engine
