#include "engine/assets/Pack.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Clip.h"
#include "engine/text/Font.h"

#include <gtest/gtest.h>

#ifdef __SANITIZE_ADDRESS__
// libsndfile forgets a few kilobytes of each Ogg file that it refuses.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:vorbis_info_init\n";
}
#endif

namespace engine {
namespace {

/// The record that a package is about.
struct Lantern {
    void Fields(Visitor& visit) { VISIT(OpensAfter, Lamp, Banner); }
    float OpensAfter = 0;
    std::shared_ptr<const Sprite> Lamp;
    std::shared_ptr<const Template> Banner;
};

/// Makes rows of a template.
class Shelf final : public Component {
public:
    void Fields(Visitor& visit) { VISIT(Row); }
    std::shared_ptr<const Template> Row;
};

/// What only the game's own files may use.
class Secret final : public Component {};

using Entries = std::map<std::string, std::string>;

class PackTest : public testing::Test {
protected:
    PackTest() {
        Log().Silent = true;
        Log().Message.Add(App::Current(),
            [this](LogKind, const std::string& text, const std::string&) { _log += text + "\n"; });
        Types().Add<Lantern, Shelf, Secret>();
        Types().AllowInPackages<Lantern, Shelf>();
    }
    static std::string Zipped(const Entries& entries) {
        ZipWriter zip;
        for (const auto& [name, content] : entries) zip.Add(name, content);
        return zip.Finish();
    }
    static std::string Shipped(const char* name) { return *Files().Read(Paths().Shipped / name); }

    const Entries _good{
        {"lantern.xml", "<Lantern opensAfter='3.5' lamp='img/lamp.svg' banner='banner'/>"},
        {"banner.xml", "<Node name='banner'><Image sprite='img/lamp.svg'/><Node from='part'/></Node>"},
        {"part.xml", "<Node name='part'><Image sprite='icons/home.svg'/></Node>"},
        {"img/lamp.svg",
            "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 8 4'><path d='M0 0h8v4z'/></svg>"},
    };
    TestApp _app;
    std::string _log;
};

TEST_F(PackTest, ItsNamesMeanItselfAndThenTheGame) {
    std::shared_ptr<const Lantern> lantern;
    {
        const auto pack = Pack::Open(Zipped(_good));
        ASSERT_TRUE(pack) << pack.Fault();
        lantern = (*pack)->Get<Lantern>("lantern");
    }
    ASSERT_TRUE(lantern) << _log;
    EXPECT_EQ(lantern->OpensAfter, 3.5f);
    EXPECT_EQ(lantern->Lamp->NativeSize(), (Vec2{8, 4}));
    Node& banner = Instantiate(*lantern->Banner);  // though the package is let go
    EXPECT_EQ(banner.Below<Image>()->Sprite->Name, "icons/home.svg");
    EXPECT_EQ(Assets().Find<Lantern>("lantern"), nullptr) << "nobody else sees what is in it";
}

TEST_F(PackTest, WhatIsBrokenIsRefusedByNameAndTheRestWorks) {
    std::string crowded = "<Node>";
    for (int i = 0; i < 200; ++i) crowded += "<Node from='row'/>";
    std::string row = "<Node>";
    for (int i = 0; i < 200; ++i) row += "<Node/>";
    std::string storms = "<Node>";
    for (int i = 0; i < 100; ++i) storms += "<Node><Particles maxCount='5000'/></Node>";
    std::string gallery = "<Node>";
    for (int i = 0; i < 8; ++i) gallery += "<Node><Image sprite='slow" + std::to_string(i) + ".svg'/></Node>";
    const struct {
        const char* Name;
        std::string Content;
        const char* Fault;
    } cases[] = {
        {"cut", "<Node><Image", "cut.xml:1:"},
        {"self", "<Node from='self'/>", "needs itself"},
        {"ring", "<Node>\n<Node from='ring2'/></Node>", "needs itself"},
        {"ring2", "<Node from='ring'/>", "needs itself"},
        {"own_row", "<Node><Shelf row='own_row'/></Node>", "'own_row' needs itself"},
        {"outside", "<Node from='../../secrets'/>", "'../../secrets' is neither in the package"},
        {"absolute", "<Node><Image sprite='/etc/passwd'/></Node>", "'/etc/passwd' is no asset's name"},
        {"builtin", "<Node>\n<Secret/></Node>", "builtin.xml:2: a package may not bring <Secret>"},
        {"whole_game", "<Node from='ProjectContext'/>", "'ProjectContext' is neither in the package"},
        {"crowded", crowded + "</Node>", "more than 5,000 nodes and components"},
        {"storms", storms + "</Node>", "or as heavy as so many"},
        {"book", "<Node><Label text='" + std::string(100'000, 'x') + "'/></Node>", "or as heavy as so many"},
        {"books", "<Node><Node from='page'/><Node from='page'/></Node>", "or as heavy as so many"},
        {"long", "<Node name='" + std::string(3 << 20, 'x') + "'/>", "larger than 2 MB"},
        {"picture", "<Node><Image sprite='bad.png'/></Node>", "no PNG picture"},
        {"dashes", "<Node><Image sprite='dashes.svg'/></Node>", "lines would take too long to draw"},
        {"far", "<Node><Image sprite='far.svg'/></Node>", "leads far out of the picture"},
        {"thick", "<Node><Image sprite='thick.svg'/></Node>", "thick.svg: its lines would take too long"},
        {"broad", "<Node><Image sprite='broad.svg'/></Node>", "broad.svg: its lines would take too long"},
        {"gallery", gallery + "</Node>", ".svg: the package's pictures would take too long together"},
        {"moved", "<Node><Image sprite='moved.svg'/></Node>", "moved.svg: a line leads far out"},
        {"blaze", "<Node><Image sprite='blaze.svg'/></Node>", "blaze.svg: a line leads far out"},
        {"dizzy", "<Node><Image sprite='dizzy.svg'/></Node>", "dizzy.svg: a line leads far out"},
        {"odd", "<Node><Image sprite='odd.svg'/></Node>", "odd.svg: a line leads far out"},
        {"unfinished", "<Node><Image sprite='unfinished.svg'/></Node>", "unfinished.svg: a line leads far"},
        {"beside", "<Node><Image sprite='beside.svg'/></Node>", "beside.svg: a line leads far"},
        {"twice", "<Node><Image sprite='twice.svg'/></Node>", "twice.svg: an element has an attribute twice"},
        {"stop", "<Node><Image sprite='stop.svg'/></Node>", "stop.svg: a gradient needs two stops"},
        {"deep", "<Node><Image sprite='deep.svg'/></Node>", "deep.svg: nested too deeply"},
        {"huge", "<Node><Image sprite='huge.svg'/></Node>", "huge.svg: the picture has no size"},
    };
    Entries entries = _good;
    entries["row.xml"] = row + "</Node>";
    entries["page.xml"] = "<Node><Label text='" + std::string(50'000, 'x') + "'/></Node>";
    entries["bad.png"] = "no picture";
    entries["huge.svg"] = "<svg viewBox='0 0 1e9 1e9'/>";
    entries["dashes.svg"] = "<svg viewBox='0 0 9 9'><g style='stroke-dasharray:.001 0.001'>"
                            "<path stroke='#000' d='M0 0l100 1h.5v1e2'/></g></svg>";
    entries["far.svg"] = "<svg viewBox='0 0 9 9'><path stroke='#000' d='M0 0L1e9 1e9'/></svg>";
    entries["moved.svg"] = "<svg viewBox='0 0 9 9'><path transform='translate(0 1e8)' stroke='#000' "
                           "stroke-dasharray='3' d='M0 0L9 9'/></svg>";
    entries["unfinished.svg"] = "<svg viewBox='0 0 9 9'><path stroke='#000' stroke-dasharray='3' "
                                "d='M0 0A3 4 5 1e30 1Q1 2 3 4Z'/></svg>";
    entries["beside.svg"] = "<svg viewBox='0 0 9 9'/><path stroke='#000' d='M0 0L1e9 1e9'/>";
    entries["twice.svg"] = "<svg viewBox='0 0 9 9'><path stroke='#000' d='M0 0L9 9' d='M0 0L1e9 1e9'/></svg>";
    const auto filled = [](const std::string& gradient) {
        return "<svg viewBox='0 0 9 9'><linearGradient id='g' gradientUnits='userSpaceOnUse' " + gradient +
               "</linearGradient><path fill='url(#g)' d='M0 0h9v9z'/></svg>";
    };
    entries["blaze.svg"] = filled("gradientTransform='scale(1e30) scale(1e30)'><stop/><stop offset='1'/>");
    entries["odd.svg"] = filled("x1='0e999'><stop/><stop offset='1'/>");
    entries["dizzy.svg"] = filled("gradientTransform='rotate(1e999)'><stop/><stop offset='1'/>");
    entries["stop.svg"] = filled("x2='9'><stop/>");
    const auto many = [](int count, const std::string& shape) {
        std::string shapes;
        for (int i = 0; i < count; ++i) shapes += shape;
        return "<svg viewBox='0 0 9 9'>" + shapes + "</svg>";
    };
    entries["thick.svg"] = many(20'000, "<path d='M0 0h9v9h-9'/>");
    entries["broad.svg"] = many(250, "<path stroke='#000' stroke-width='9' d='M0 4h9'/>");
    for (int i = 0; i < 8; ++i)
        entries["slow" + std::to_string(i) + ".svg"] = many(50, "<path d='M0 0h9v9h-9'/>");
    for (int i = 0; i < 200'000; ++i) entries["deep.svg"] += "<svg viewBox='0 0 9 9'>";
    for (int i = 0; i < 200'000; ++i) entries["deep.svg"] += "</svg>";
    for (const auto& bad : cases) entries[std::string(bad.Name) + ".xml"] = bad.Content;
    const auto pack = Pack::Open(Zipped(entries));
    ASSERT_TRUE(pack) << pack.Fault();
    for (const auto& [name, content, fault] : cases) {
        _log.clear();
        EXPECT_EQ((*pack)->Get<Template>(name), nullptr) << name;
        EXPECT_NE(_log.find(fault), std::string::npos) << name << ": " << _log;
    }
    EXPECT_TRUE((*pack)->Get<Lantern>("lantern"));
}

/// Damage that checksums don't show, since whoever made the package computed them.
TEST_F(PackTest, DamagedContentDoesNoHarm) {
    Entries entries = _good;
    entries["tap.ogg"] = Shipped("sounds/button_click.ogg");
    entries["type.ttf"] = Shipped("fonts/NotoSansThai-Regular.ttf");
    for (int round = 0; round < 150; ++round) {
        Entries damaged = entries;
        for (auto& [name, content] : damaged) {
            for (int i = 0; i < 3; ++i) {
                const auto at = static_cast<std::size_t>(Random().Int(0, static_cast<int>(content.size())));
                if (Random().Int(0, 8) == 0) {
                    content.resize(at + 1);
                } else {
                    content[at] = static_cast<char>(Random().Int(0, 256));
                }
            }
        }
        const auto pack = Pack::Open(Zipped(damaged));
        ASSERT_TRUE(pack) << pack.Fault();
        if (const auto banner = (*pack)->Get<Template>("banner")) {
            Instantiate(*banner).Add<Button>();
        }
        (void)(*pack)->Get<Lantern>("lantern");
        (void)(*pack)->Get<Clip>("tap.ogg");
        if (const auto font = (*pack)->Get<Font>("type.ttf")) (void)font->Shape(U"\u0E01\u0E34", false);
        if (round % 30 == 0) _app.Shot(_app.Data() + "/shot.png");
        Scenes().Clear();
        _app.Step();
        Assets().Sweep();
    }
}

}  // namespace
}  // namespace engine
