#include "engine/scene/Template.h"

#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Image.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

enum class Mode { Main, Daily };
constexpr auto Names(Mode) {
    return std::array{Named{Mode::Main, "main"}, Named{Mode::Daily, "daily"}};
}

struct TintedStage {
    int At = 0;
    Color Tint;
    void Fields(Visitor& visit) { VISIT(At, Tint); }
};

class Screen final : public Component {
public:
    void Fields(Visitor& visit) {
        visit("mode", Mode_);
        VISIT(Pop, Tints, Stages, Texts, Target, Others);
    }
    Mode Mode_ = Mode::Main;
    Curve Pop;
    std::vector<Color> Tints;
    std::vector<TintedStage> Stages;
    std::map<std::string, std::string, std::less<>> Texts;
    Ref<Node> Target;
    std::vector<Ref<Screen>> Others;
};

class TemplateTest : public testing::Test {
protected:
    TemplateTest() {
        Types().Add<Screen>();
        Paths().Shipped = _app.Data() + "/assets";
    }
    void Write(const char* name, const std::string& text) {
        ASSERT_TRUE(Files().Write(Paths().Shipped / name, text));
    }
    std::string FaultOf(const char* name) {
        try {
            Assets().Get<Template>(name);
            return "none";
        } catch (const std::runtime_error& error) {
            return error.what();
        }
    }
    TestApp _app;
};

TEST_F(TemplateTest, FieldsOfEveryKindAreReadAndCopied) {
    Write("a.xml",
        "<Node name='a'>\n"
        "  <Screen mode='daily' pop='outBack 2' tints='#FF0000; 0 1 0 0.5' target='row/b' others='.; b'>\n"
        "    <stages><item at='5'/><item at='12' tint='#00FF00'/></stages>\n"
        "    <texts><item key='title'>Light the tower</item></texts>\n"
        "  </Screen>\n"
        "  <Node name='row'><Node name='b'><Screen/></Node></Node>\n"
        "</Node>");
    Node& copy = Instantiate(*Assets().Get<Template>("a"));
    const Screen& screen = *copy.Get<Screen>();
    EXPECT_EQ(screen.Mode_, Mode::Daily);
    EXPECT_EQ(screen.Pop, Curve(Ease::OutBack, 2));
    ASSERT_EQ(screen.Tints.size(), 2u);
    EXPECT_EQ(screen.Tints[1], (Color{0, 1, 0, 0.5f}));
    ASSERT_EQ(screen.Stages.size(), 2u);
    EXPECT_EQ(screen.Stages[1].At, 12);
    EXPECT_EQ(screen.Texts.at("title"), "Light the tower");
    // References lead into the copy, not back into the template.
    EXPECT_EQ(screen.Target.Get(), copy.Find("row/b"));
    ASSERT_EQ(screen.Others.size(), 2u);
    EXPECT_EQ(screen.Others[0].Get(), &screen);
    EXPECT_EQ(screen.Others[1].Get(), copy.Find("row/b")->Get<Screen>());
}

TEST_F(TemplateTest, ATemplateChangesWhatItStartsFrom) {
    Write("base.xml",
        "<Node name='base'><Screen mode='daily' target='x'><texts><item key='a'>old</item></texts></Screen>"
        "<Node name='x' position='1 2'/><Node name='x'/><Node name='z'><Image/></Node></Node>");
    Write("own.xml",
        "<Node name='own' from='base'><Screen tints='#FF0000'><texts><item "
        "key='b'>new</item></texts></Screen>"
        "<Node name='x' rotation='30'/><Node name='z'><Button/></Node><Node name='y'/></Node>");
    Node& copy = Instantiate(*Assets().Get<Template>("own"));
    EXPECT_EQ(copy.Name, "own");
    ASSERT_EQ(copy.Children().size(), 4u);
    EXPECT_EQ(copy.Children()[0]->Rotation, 30);
    EXPECT_EQ(copy.Children()[0]->Position(), (Vec2{1, 2}));
    EXPECT_EQ(copy.Children()[1]->Rotation, 0);
    EXPECT_EQ(copy.Components().size(), 1u);
    EXPECT_EQ(copy.Get<Screen>()->Mode_, Mode::Daily);
    EXPECT_EQ(copy.Get<Screen>()->Tints.size(), 1u);
    EXPECT_EQ(copy.Get<Screen>()->Texts.size(), 1u);
    EXPECT_EQ(copy.Get<Screen>()->Target.Get(), copy.Children()[0].get());
    EXPECT_TRUE(copy.Find("z")->Get<Image>()->Touchable) << "a picture has become a button";
}

TEST_F(TemplateTest, FaultsNameTheFileAndTheLine) {
    const struct {
        const char* Text;
        const char* Fault;
    } cases[] = {
        {"<Node>\n<Screen target='rwo'/></Node>", "t.xml:2: <Screen> no node 'rwo'"},
        {"<Node>\n\n<Sreen/></Node>", "t.xml:3: unknown component <Sreen>; did you mean 'Screen'?"},
        {"<Node><Screen mod='daily'/></Node>", "t.xml:1: <Screen> has no field 'mod'; did you mean 'mode'?"},
        {"<Node><Screen mode='nightly'/></Node>", "t.xml:1: can't read 'nightly'; it should be one of "},
        {"<Node>\n<Screen tints='blue'/></Node>",
            "t.xml:2: can't read 'blue'; it should be a color such as #2E6FD0"},
        {"<Node scale='nan 1'/>", "t.xml:1: can't read 'nan 1'"},
        {"<Node>\n<Node from='../../etc/passwd'/></Node>",
            "t.xml:2: '../../etc/passwd.xml' is no asset's name"},
        {"<Node from='t'/>", "'t' needs itself"},
        {"<Node><Node name='b'/><Node><Node name='b'/><Node><Screen target='b'/></Node></Node></Node>",
            "t.xml:1: <Screen> several nodes 'b'"},
        {"<Node><Screen others='.'>\n<others><item/><item/><item/></others></Screen></Node>",
            "t.xml:2: <Screen> has 'others' twice"},
        {"<Node><Screen>\n<texts/>\n<texts/></Screen></Node>", "t.xml:3: <Screen> has 'texts' twice"},
        {"<Node><Screen><texts>\n<item key='a' valeu='b'/></texts></Screen></Node>",
            "t.xml:2: <item> holds one value"},
        {"<Node><Screen><tints>#FF0000</tints></Screen></Node>", "t.xml:1: <tints> holds only <item>"},
        {"<Node", "t.xml:1:"},
        {"<Node>\n<Node/>\n<Screen a=\"b/>\"><!-- <a> --><Node></Node>\n</Node>",
            "t.xml:3: <Screen> isn't closed"},
        {"<Node>\n<Node></Node>", "t.xml:1: <Node> isn't closed"},
    };
    for (const auto& [text, fault] : cases) {
        SCOPED_TRACE(text);
        Write("t.xml", text);
        Assets().DropChanged();
        EXPECT_NE(FaultOf("t").find(fault), std::string::npos) << FaultOf("t");
    }
}

TEST_F(TemplateTest, HostileSizesAreRefused) {
    std::string deep, wide = "<Node name='w'>";
    for (int i = 0; i < 40; ++i) deep += "<Node name='n'>";
    for (int i = 0; i < 40; ++i) deep += "</Node>";
    for (int i = 0; i < 200; ++i) wide += "<Node/>";
    Write("deep.xml", deep);
    EXPECT_NE(FaultOf("deep").find("nested more than 32"), std::string::npos);
    Write("w0.xml", wide + "</Node>");
    std::string square = "<Node>";
    for (int i = 0; i < 200; ++i) square += "<Node from='w0'/>";
    Write("square.xml", square + "</Node>");
    EXPECT_NE(FaultOf("square").find("more than 5,000 nodes"), std::string::npos);
    Write("large.xml", "<Node>" + std::string(3 << 20, ' ') + "</Node>");
    EXPECT_NE(FaultOf("large").find("larger than 2 MB"), std::string::npos);
    Write("signs.xml", "<Node name='" + std::string(1 << 20, '<') + "'><Node>");
    EXPECT_NE(FaultOf("signs").find("<Node> isn't closed"), std::string::npos) << "and is found quickly";
    const std::string items(100'000, ';'), blanks(1 << 20, ' ');
    Write("blanks.xml", "<Node><Screen tints='" + items + blanks + "'/></Node>");
    EXPECT_NE(FaultOf("blanks").find("more than 10,000 items"), std::string::npos) << "this one, too";
}

}  // namespace
}  // namespace engine
