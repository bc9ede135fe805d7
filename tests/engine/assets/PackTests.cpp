#include "engine/assets/Pack.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Image.h"
#include "engine/draw/Pixels.h"
#include "engine/input/Button.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Clip.h"
#include "engine/text/Font.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include <chrono>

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
        {"img/lamp.svg.png",
            *FinishSvg(
                "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 8 4'><path d='M0 0h8v4z'/></svg>")},
    };
    TestApp _app;
    std::string _log;
};

TEST_F(PackTest, ItsNamesMeanItselfAndThenTheGame) {
    std::shared_ptr<const Lantern> lantern;
    {
        const auto pack = Pack::Open(Zipped(_good));
        ASSERT_TRUE(pack) << pack.Fault();
        EXPECT_EQ((*pack)->SizeOfPicture("img/lamp.svg.png"), (Vec2{24, 12})) << "it isn't unpacked for that";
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
        {"signs", "<Node><Node from='sign'/><Node from='sign'/></Node>", "or as heavy as so many"},
        {"long", "<Node name='" + std::string(3 << 20, 'x') + "'/>", "larger than 2 MB"},
        {"picture", "<Node><Image sprite='bad.png'/></Node>", "no PNG picture"},
        {"misnamed", "<Node><Image sprite='lamp'/></Node>", "lamp: its name should end in .png"},
        {"sheet", "<Node><Image sprite='sheet.png#all'/></Node>", "'sheet.png#far' lies outside its picture"},
        {"folds", "<Node><Image sprite='folds.png#a'/></Node>", "folds.png: its parts overlap"},
    };
    Entries entries = _good;
    entries["row.xml"] = row + "</Node>";
    entries["page.xml"] = "<Node><Label text='" + std::string(50'000, 'x') + "'/></Node>";
    entries["sign.xml"] = "<Node name='" + std::string(30'000, 'x') + "'/>";
    entries["bad.png"] = "no picture";
    entries["lamp"] = entries["sheet.png"] = entries["folds.png"] = _good.at("img/lamp.svg.png");
    entries["sheet.png.xml"] = "<Picture><parts><item key='all' box='0 0 24 12'/>"
                               "<item key='far' box='0 0 9 999999'/></parts></Picture>";
    entries["folds.png.xml"] = "<Picture><parts><item key='a' box='0 0 24 12'/>"
                               "<item key='b' box='0 0 24 12'/></parts></Picture>";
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

TEST_F(PackTest, ItsTemplatesCantFillTheMemory) {
    Entries entries;
    std::string shelves = "<Node>";
    for (int i = 0; i < 120; ++i) {
        const std::string name = "row" + std::to_string(i);
        entries[name + ".xml"] = "<Node/>";
        shelves += "<Node><Shelf row='" + name + "'/></Node>";
    }
    entries["shelves.xml"] = shelves + "</Node>";
    EXPECT_EQ((*Pack::Open(Zipped(entries)))->Get<Template>("shelves"), nullptr);
    EXPECT_NE(_log.find("the package has more than 100 templates"), std::string::npos) << _log;
}

TEST_F(PackTest, DrawingsAndTooManyPixelsAreRefused) {
    const auto sized = [&](std::string png, int side) {  // a picture that calls itself so large
        for (const int at : {16, 20}) {
            png[at + 2] = static_cast<char>(side >> 8);
            png[at + 3] = static_cast<char>(side);
        }
        return png;
    };
    const std::string png = _good.at("img/lamp.svg.png");
    const struct {
        const char* Name;
        Entries Files;
        const char* Fault;
    } cases[] = {
        {"a drawing", {{"art/cup.svg", "<svg/>"}}, "art/cup.svg isn't a finished picture"},
        {"many pixels",
            {{"a.png", sized(png, 4096)}, {"b.png", sized(png, 4096)}, {"c.png", sized(png, 4096)}},
            "c.png: with it, the pictures have more than 48 million pixels"},
    };
    for (const auto& [name, files, fault] : cases) {
        const auto pack = Pack::Open(Zipped(files));
        ASSERT_FALSE(pack) << name;
        EXPECT_TRUE(pack.Fault().starts_with(fault)) << pack.Fault();
    }
    // A single one that lies about its size is seen by nobody, and the game goes on.
    const auto pack = Pack::Open(Zipped({{"a.png", sized(png, 4096)}}));
    ASSERT_TRUE(pack) << pack.Fault();
    const auto liar = (*pack)->Get<Sprite>("a.png");
    ASSERT_TRUE(liar);
    EXPECT_LE(liar->At(1).Texture->Width(), 1024);
    EXPECT_NE(_log.find("a.png: the picture can't be read"), std::string::npos) << _log;
    // Behind the last pixel there could be gigabytes, which take minutes to unpack.
    EXPECT_EQ(ReadPng(sized(png, 1)).Fault(), "the picture has more pixels than it says");
}

/// A comment may be packed, too, and a few kilobytes become eight megabytes.
TEST_F(PackTest, LongCommentsInPicturesCostNoTime) {
    const std::string blanks(7'900'000, ' ');
    uLongf size = compressBound(blanks.size());
    std::string packed(size, ' ');
    const auto bytes = [](const std::string& text) { return reinterpret_cast<const Bytef*>(text.data()); };
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, bytes(blanks), blanks.size());
    packed.resize(size);
    const auto number = [](auto value) {
        std::string text;
        for (int shift = 24; shift >= 0; shift -= 8) text += static_cast<char>(value >> shift);
        return text;
    };
    const std::string content = std::string("zTXtComment\0\0", 13) + packed;
    const std::string comment = number(content.size() - 4) + content +
                                number(crc32(0, bytes(content), static_cast<uInt>(content.size())));
    std::string png = _good.at("img/lamp.svg.png");
    constexpr std::size_t head = 33;
    for (int i = 0; i < 200; ++i) png.insert(head, comment);
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_TRUE(ReadPng(png));
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(3));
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
