#include "engine/text/TextInput.h"

#include "engine/debug/TestApp.h"
#include "engine/input/Input.h"
#include "engine/input/ScrollView.h"
#include "engine/scene/Template.h"

#include <SDL_keycode.h>
#include <gtest/gtest.h>

namespace engine {
namespace {

/// A page that keeps above the keyboard, with a message of several lines at its lower edge and a name above
/// it.
constexpr const char* Page = R"(
<Node name="page"><Rect/><CanvasScaler/>
  <Node name="back"><Rect anchors="0 0 1 1"/><Image color="#F4F1E8"/></Node>
  <Node name="content"><Rect anchors="0 0 1 1"/><AboveKeyboard/>
    <Node name="name"><Rect anchors="0 0 1 0" pivot="0.5 0" pos="0 110" size="-32 40"/><Image/>
      <TextInput label="text" caret="text/caret" placeholder="hint" maxLength="8"/>
      <Node name="hint"><Rect anchors="0 0 1 1" size="-16 0"/><Label text="Your name" color="#2B3A5580"/></Node>
      <Node name="text"><Rect anchors="0 0 1 1" size="-16 0"/><Label color="#2B3A55"/>
        <Node name="caret"><Rect size="2 0"/><Image color="#C8553D"/></Node></Node>
    </Node>
    <Node name="message"><Rect anchors="0 0 1 0" pivot="0.5 0" pos="0 16" size="-32 80"/><Image/><ClipRect/>
      <ScrollView content="text"/>
      <TextInput label="text" caret="text/caret" scroll="." multiline="true"/>
      <Node name="text"><Rect anchors="0 1 1 1" pivot="0.5 1" size="-16 0"/><SizeFitter height="preferred"/>
        <Label color="#2B3A55" lineHeight="24"/>
        <Node name="caret"><Rect size="2 0"/><Image color="#C8553D"/></Node></Node>
    </Node>
  </Node>
</Node>)";

constexpr double Glide = 0.3;  // seconds, and a little more

class TextInputTest : public testing::Test {
protected:
    TextInputTest() {
        const auto page = ReadTemplate(Page, "page");
        if (!page) throw std::runtime_error(page.Fault());
        _page = Instantiate(**page);
        _name = *_page->Find("content/name")->Get<TextInput>();
        _message = *_page->Find("content/message")->Get<TextInput>();
        _app.Step();
    }
    /// Units from the screen's lower edge.
    float BottomOf(const Component& component) {
        return MiddleOf(component.GetNode()).Y - RectOf(component.GetNode()).Height() / 2;
    }
    float KeyboardTop() { return _app.Device().KeyboardArea().Height / _app.Device().Scale(); }

    TestApp _app;
    Ref<Node> _page;
    Ref<TextInput> _name, _message;
};

TEST_F(TextInputTest, TypingEditsWhereTheCaretStands) {
    std::string told;
    _name->Changed.Add(*_name, [&](const std::string& value) { told += value + '|'; });
    _app.Type("nobody listens yet");
    _app.Tap(_name->GetNode());
    const struct {
        const char* Name;
        int Key;
        const char* Typed;
        const char* Value;
        std::size_t Caret;
    } steps[] = {
        {"letters", 0, "Zoë", "Zoë", 3},
        {"back over one", SDLK_LEFT, "", "Zoë", 2},
        {"in the middle", 0, "l", "Zolë", 3},
        {"erased before", SDLK_BACKSPACE, "", "Zoë", 2},
        {"erased behind", SDLK_DELETE, "", "Zo", 2},
        {"to the beginning", SDLK_HOME, "", "Zo", 0},
        {"nothing to erase", SDLK_BACKSPACE, "", "Zo", 0},
        {"no breaks, and no more than allowed", 0, "12\n345678", "123456Zo", 6},
    };
    for (const auto& [name, key, typed, value, caret] : steps) {
        SCOPED_TRACE(name);
        if (key) _app.Key(key);
        if (*typed) _app.Type(typed);
        EXPECT_EQ(_name->Value(), value);
        EXPECT_EQ(_name->Caret(), caret);
    }
    EXPECT_EQ(told, "Zoë|Zolë|Zoë|Zo|123456Zo|");
    EXPECT_FALSE(_name->GetNode().Find("hint")->Active());

    _name->Accepts = [](char32_t character) { return character < '0' || character > '9'; };
    _name->SetValue("");
    _app.Type("a1b2<i>");
    EXPECT_EQ(_name->Value(), "ab<i>");
    EXPECT_EQ(_name->GetNode().Find("text")->Get<Label>()->Placed().Glyphs.size(), 5u) << "all is shown";
}

TEST_F(TextInputTest, TheKeyboardComesAndGoesWithTheFocus) {
    const float rest = BottomOf(*_message);
    _app.Tap(_message->GetNode());
    _app.Run(Glide);
    ASSERT_GT(KeyboardTop(), 0);
    EXPECT_NEAR(BottomOf(*_message), KeyboardTop() + 16, 0.1);

    _app.Tap(_name->GetNode());  // it stays for the other one
    EXPECT_TRUE(_name->IsFocused() && !_message->IsFocused());
    EXPECT_GT(KeyboardTop(), 0);

    // Its keys type, and what lies below them isn't touched.
    const auto tapKey = [&](float column, float row) {
        _app.Tap({RectOf(*_page).Width() * (column - 0.5f) / 10, KeyboardTop() - 6 - 52 * (row - 0.5f)});
    };
    tapKey(6, 2);
    tapKey(9, 2);
    tapKey(9, 2);
    EXPECT_EQ(_name->Value(), "yoo");
    tapKey(9, 4);
    EXPECT_EQ(_name->Value(), "yo");

    _app.Back();  // closes the keyboard, not the window
    EXPECT_FALSE(Input().BackPressed());
    EXPECT_FALSE(_name->IsFocused());
    _app.Run(Glide);
    EXPECT_NEAR(BottomOf(*_message), rest, 0.1);

    _app.Tap(_name->GetNode());
    _app.Key(SDLK_RETURN);
    EXPECT_FALSE(_name->IsFocused());

    _app.Tap(_name->GetNode());
    Destroy(_name->GetNode());
    EXPECT_EQ(KeyboardTop(), 0);
}

TEST_F(TextInputTest, WhatStaysAboveTheKeyboardMovesNoFurtherThanItMust) {
    const struct {
        const char* Name;
        Anchors Hung;
        float Bottom, Top;  // from there
    } cases[] = {
        {"a page with a margin", {{0, 0}, {1, 1}}, 92, 0},
        {"a bar", {{0, 0}, {1, 0}}, 20, 70},
    };
    for (const auto& [name, hung, bottom, top] : cases) {
        SCOPED_TRACE(name);
        Node& node = _page->Add(name);
        Rect& rect = node.Add<Rect>();
        rect.Anchors = hung;
        rect.SetOffsets({0, bottom}, {0, top});
        node.Add<AboveKeyboard>();
        const float height = rect.Height();
        Device().ShowKeyboard(true);
        _app.Run(Glide);
        EXPECT_NEAR(BottomOf(rect), KeyboardTop(), 0.1);
        EXPECT_NEAR(rect.Height(), hung.Max.Y == 0 ? height : height - KeyboardTop() + bottom, 0.1);
        Device().ShowKeyboard(false);
        _app.Run(Glide);
        EXPECT_NEAR(BottomOf(rect), bottom, 0.1);
        EXPECT_NEAR(rect.Height(), height, 0.1);
    }
}

TEST_F(TextInputTest, ALongMessageScrollsToItsCaret) {
    _app.Tap(_message->GetNode());
    _app.Run(Glide);
    _app.Type("One line \n\nand many words more, so many that they need several lines of their own in here");
    _app.Step();
    Label& label = *_message->GetNode().Find("text")->Get<Label>();
    ASSERT_GT(label.Lines().size(), 4u);
    const auto caret = [&] { return MiddleOf(*label.GetNode().Find("caret")); };
    const Vec2 field = MiddleOf(_message->GetNode());
    EXPECT_LT(std::abs(caret().Y - field.Y), 40) << "the last line is seen";

    // A tap into a line and the arrow keys find the same places.
    _message->SetCaret(9);  // behind the space that ends the first line
    _app.Step();
    EXPECT_LT(std::abs(caret().Y - field.Y), 40);
    const Vec2 behindSpace = caret();
    _app.Key(SDLK_LEFT);
    EXPECT_LT(caret().X, behindSpace.X - 2);
    _app.Key(SDLK_DOWN);
    EXPECT_EQ(_message->Caret(), 10u) << "the empty line";
    _app.Tap(behindSpace - Vec2{20, 0});
    EXPECT_LT(_message->Caret(), 8u);
    EXPECT_GT(_message->Caret(), 3u);
}

}  // namespace
}  // namespace engine
