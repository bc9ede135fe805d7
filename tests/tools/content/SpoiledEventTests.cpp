// Authors make mistakes, and not all of them ask the content check. Whole events are changed by chance and
// offered to the running game: it has to live with each, and the check has to know of all that the game
// refuses.
#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "engine/assets/Pack.h"
#include "engine/base/Random.h"
#include "engine/data/Types.h"
#include "engine/data/XmlReader.h"
#include "engine/net/LocalServers.h"
#include "events/core/config/MasterConfig.h"
#include "servers/AllServers.h"
#include "shell/startup/AllTypes.h"
#include "tests/TempFolder.h"
#include "tests/shell/StartedGame.h"
#include "tools/content/EventMaker.h"
#include "tools/content/TemplateTrial.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <functional>
#include <iostream>
#include <set>

namespace tools {
namespace {

namespace fs = std::filesystem;
using engine::XmlElement;

// Name goes into the script line "event <Name>" and the template path "events/<Name>/screen",
// Event is the folder below content/events and the calendar's offer, and Screen is the type that
// windows.xml sets a template for.
struct Kind {
    const char *Name, *Event, *Screen;
};
// Seeds choose by seed % 3, and the tests further down take entry 0 and play "event map", so the
// map has to stay first.
constexpr Kind SpoiledKinds[] = {{"map", "lantern_road", "MapScreen"},
    {"postcard", "sea_mail", "PostcardScreen"},
    {"preparation", "garden_party", "PreparationScreen"}};

// Goes character by character, so the & of an entity it has just written is not escaped again:
// a<"b" becomes a&lt;&quot;b&quot;. A > may stand as it is in XML.
std::string Quoted(const std::string& text) {
    std::string quoted;
    for (const char c : text) {
        quoted += c == '&' ? "&amp;" : c == '<' ? "&lt;" : c == '"' ? "&quot;" : std::string(1, c);
    }
    return quoted;
}
// Writes an element back as XML, recursively: attributes, then its text, then its children. Text
// that stood between children therefore ends up before them, and an element with nothing in it
// gets an opening and a closing tag.
std::string Written(const XmlElement& element) {
    std::string xml = "<" + element.Name;
    for (const auto& [name, value] : element.Attributes) xml += " " + name + "=\"" + Quoted(value) + "\"";
    xml += ">" + Quoted(element.Text);
    for (const XmlElement& child : element.Children) xml += Written(child);
    return xml + "</" + element.Name + ">\n";
}

/// Changes an event as a tired author would.
class Spoiler {
public:
    Spoiler(fs::path event, std::uint64_t seed) : _event(std::move(event)), _dice(seed) {
        // Only files directly in the event's folder are taken. At least one has to be found, since
        // One can't choose from an empty list.
        for (const auto& file : fs::directory_iterator(_event)) {
            const std::string name = file.path().filename();
            if (name.ends_with(".xml") && name != "event.xml") _files.push_back(name);
        }
        // A directory is listed in no certain order. Sorted names make the same seed spoil the
        // same file each time.
        std::ranges::sort(_files);
    }
    /// What it has done, for whoever reads of a failure.
    std::string Spoil() {
        const std::string& name = One(_files);
        // Read from disk anew each time, so a second call spoils what the first has left. What
        // Written writes must therefore parse again.
        XmlElement root = *engine::ParseXml(*engine::Files().Read(_event / name), name);
        const std::string done = Harm(root);
        (void)engine::Files().Write(_event / name, Written(root));
        return name + ": " + done;
    }

private:
    template <class T>
    T& One(std::vector<T>& things) {
        // Relies on Int leaving out its upper bound: with three things the index is 0, 1 or 2.
        return things[_dice.Int(0, static_cast<int>(things.size()))];
    }
    // Makes one change in the tree and tells which. A case that finds nothing to take away breaks
    // out of the switch and garbles a value instead.
    std::string Harm(XmlElement& root) {
        // Lists the tree level by level, with an index because push_back may move the list while
        // it is walked. The pointers lead into the Children vectors, so they hold only until one
        // of those changes; each case that changes one returns at once.
        std::vector<XmlElement*> all{&root};
        for (std::size_t i = 0; i < all.size(); ++i) {
            for (XmlElement& child : all[i]->Children) all.push_back(&child);
        }
        XmlElement& one = *One(all);
        // The dice give 0 to 4. A 4 has no case of its own and goes straight to garbling, where
        // cases 1 and 2 also end if the element has no children or no attributes.
        switch (_dice.Int(0, 5)) {
        case 0:
            root.Attributes.clear();
            root.Children.clear();
            return "emptied";
        case 1: {
            if (one.Children.empty()) break;
            const auto at = one.Children.begin() + _dice.Int(0, static_cast<int>(one.Children.size()));
            // Copied before erase, which ends the life of the element that holds it.
            const std::string gone = at->Name;
            one.Children.erase(at);
            return "<" + one.Name + "> without its <" + gone + ">";
        }
        case 2:
            if (one.Attributes.empty()) break;
            return "<" + one.Name + "> without " + Take(one.Attributes);
        case 3:
            one.Children.clear();
            return "<" + one.Name + "> without all that was in it";
        default:
            break;
        }
        for (XmlElement* each : all) {  // the rest is garbled
            // If the chosen element has attributes, the others are passed over and it alone is
            // changed. If it has none, the first element in the list with an attribute takes its
            // place. Without any attribute in the file the answer is "nothing".
            if (each->Attributes.empty() || (each != &one && !one.Attributes.empty())) continue;
            std::vector<std::string> values{"", "0", "-1", "1e30", "nan", "nobody", "0 0", "banner"};
            auto& [name, value] = One(each->Attributes);
            value = One(values);
            return "<" + each->Name + " " + name + "=\"" + value + "\">";
        }
        return "nothing";
    }
    std::string Take(std::vector<engine::XmlAttribute>& attributes) {
        const auto at = attributes.begin() + _dice.Int(0, static_cast<int>(attributes.size()));
        std::string name = at->Name;
        attributes.erase(at);
        return name;
    }

    fs::path _event;
    engine::RandomSource _dice;
    std::vector<std::string> _files;
};

/// Packages of other tools than ours: those of the sound event, with the spoiled files in place of its own.
void Repack(const fs::path& event, const fs::path& made) {
    for (const auto& file : fs::directory_iterator(made)) {
        const std::string name = file.path().filename();
        if (!name.starts_with("offer")) continue;
        // The offer needs at least one entry in Content, because front() is taken unasked.
        auto offer = *core::ReadRecord<events::MasterConfig>(*engine::Files().Read(file.path()));
        for (events::MasterConfigEventPackage& package : offer.Content.front().Packages) {
            const fs::path path = made / fs::path(package.Url).filename();
            const auto pack = engine::Pack::Open(path);
            if (!pack) continue;  // levels
            engine::ZipWriter zip;
            for (const std::string& part : (*pack)->Names()) {
                // A part that the event's folder also has is taken from there, spoiled or not; the
                // others are copied from the old pack.
                const auto own = engine::Files().Read(event / part);
                zip.Add(part, own ? *own : *(*pack)->Read(part));
            }
            // New bytes need a new checksum and size in the offer, which is written back after its
            // packages. The checksum also serves as the time of the update, so other content
            // brings another stamp.
            const std::string bytes = zip.Finish();
            (void)engine::Files().Write(path, bytes);
            package.Crc = package.UpdatedAtUnix = core::Crc32Algorithm::Compute(bytes);
            package.SizeBytes = static_cast<std::uint32_t>(bytes.size());
        }
        (void)engine::Files().Write(file.path(), *core::WriteRecord(offer));
    }
}

/// What a player would press who only wants out.
bool LeadsToTheMenu(shell::StartedGame& game) {
    constexpr const char* buttons[] = {
        "native_screen/card/first", "buttons/no", "panel/buttons/first", "bottom/next"};
    int quiet = 0;
    // The menu has to stay free of these buttons for three rounds in a row, as a popup may still
    // come up after it is shown: one in the third round sets the count back to 0. After 40 rounds
    // it gives up.
    for (int tries = 0; tries < 40 && quiet < 3; ++tries) {
        game.App.Run(1);
        const auto button =
            std::ranges::find_if(buttons, [](const char* name) { return engine::FindShown(name); });
        // The first name in the list that is shown gets the tap. Back is pressed only if there is
        // neither a button nor the menu.
        if (button != std::end(buttons)) {
            game.App.Tap(*button);
        } else if (!engine::FindShown("main_screen")) {
            game.App.Back();
        }
        // The menu is looked for again after the step, so a Back that lands there at once already
        // counts as a quiet round.
        quiet = button == std::end(buttons) && engine::FindShown("main_screen") ? quiet + 1 : 0;
    }
    return quiet == 3;
}

/// A project with one event, offered by a server to a player who has come to the menu.
class OfferedEvent {
public:
    /// `spoil` changes its files, and says what it has done.
    OfferedEvent(const Kind& kind, const std::function<std::string(const fs::path& event)>& spoil)
        : _event(_project.Path() + "/content/events/" + kind.Event) {
        const fs::path real = fs::path(engine::PathBook().Shipped).parent_path(), project = _project.Path();
        // Also creates content/events, without which the link to content/awards and the calendar
        // below could not be made.
        fs::create_directories(_event);
        // A true copy, where the other folders are only linked, because spoil writes into it.
        fs::copy(real / "content/events" / kind.Event, _event, fs::copy_options::recursive);
        fs::create_directory_symlink(real / "assets", project / "assets");
        fs::create_directory_symlink(real / "content/awards", project / "content/awards");
        fs::create_directory_symlink(real / "src", project / "src");
        std::ofstream(project / "content/events/calendar.xml")
            << "<Calendar><offer event=\"" << kind.Event << "\" days=\"7\"/></Calendar>";
        {
            // The order matters: packages are made while the files are still sound, then the files
            // are spoiled, and Repack brings the spoiled ones into the packages. The app ends with
            // this block, before the first game starts.
            const engine::TestApp app;
            const fs::path made = project / "servers/liveops" / kind.Event;
            MakeEvent(_event, made);
            Done = spoil(_event);
            Repack(_event, made);
        }
        servers::ServeAll(_server, project);
        _server.Start();
        EXPECT_EQ(Play("level 12\nwait 3"), "") << "a first level has no way out";
    }
    /// In a new start. It always leads back to the menu.
    std::string Play(const std::string& script) {
        // Each call builds a new game on the same _data folder, so a start finds what the earlier
        // ones have saved.
        shell::StartedGame game(
            {.Data = _data.Path()}, {}, [&](engine::TestApp&) { engine::UseLocalServers(_server.Url()); });
        const std::string fault = game.Play("settle\n" + script);
        EXPECT_TRUE(LeadsToTheMenu(game)) << "from where " << script << " has led: " << fault;
        return fault;
    }
    // Checks the event's folder with its spoiled files, not the packages made from it.
    std::vector<std::string> Faults() const { return CheckEvent(_event).Faults(); }

    std::string Done;

private:
    // _project has to stand before _event, whose path is built from it. The server is declared
    // last and so is destroyed before the folders.
    TempFolder _project, _data;
    fs::path _event;
    servers::LocalServer _server;
};

void PlaySpoiled(const Kind& kind, std::uint64_t seed) {
    OfferedEvent event(kind, [&](const fs::path& folder) {
        // With seeds 1 to 12 this is so for 4, 8 and 12, which are one postcard, one preparation
        // and one map. The files are written before the Spoiler lists the folder, so they can be
        // spoiled too.
        if (seed % 4 == 0) {  // its screen has a form of its own
            std::ofstream(folder / "windows.xml") << "<UiSceneSettings><phone><item type=\"" << kind.Screen
                                                  << "\" template=\"own\"/></phone></UiSceneSettings>";
            std::ofstream(folder / "own.xml")
                << "<Node name=\"own\" from=\"events/" << kind.Name << "/screen\"/>";
        }
        Spoiler spoiler(folder, seed);
        std::string done;
        // One to three changes: seed 12 makes one, seed 11 makes three.
        for (std::uint64_t i = 0; i <= seed % 3; ++i) done += spoiler.Spoil() + "\n";
        std::cout << kind.Event << " " << seed << "\n" << done << std::flush;  // it may be the last word
        return done;
    });
    SCOPED_TRACE(event.Done);
    const std::string open = std::string("event ") + kind.Name, refused = event.Play(open);
    // An empty answer means that the event opened, so it must also be possible to win in it.
    if (refused.empty()) {
        EXPECT_EQ(event.Play(open + "\nwin 1"), "");
    }
    EXPECT_EQ(event.Play(""), "") << "each start works";
    const auto faults = event.Faults();
    // Asked in one direction only: the check may find fault with an event that the game still
    // plays.
    if (!refused.empty()) {
        EXPECT_FALSE(faults.empty()) << "the check doesn't know why: " << refused;
    }
}

}  // namespace

/// By hand, with more patience: SEEDS=100-400 tools_tests --gtest_filter='SpoiledEvents.*'
TEST(SpoiledEvents, TheGameLivesWithEachAndTheCheckKnowsThem) {
    const char* wanted = std::getenv("SEEDS");
    int first = 1, last = 12;
    // Both ends are played. A single number sets only the first, so SEEDS=7 plays 7 to 12.
    if (wanted) std::sscanf(wanted, "%d-%d", &first, &last);
    for (int seed = first; seed <= last; ++seed) {
        PlaySpoiled(SpoiledKinds[seed % 3], static_cast<std::uint64_t>(seed));
    }
}

/// A game that shows it must live on, whatever stands alone on a node; what it refuses is known to the check.
TEST(SpoiledEvents, NoComponentOfAPackageEndsTheGame) {
    constexpr const char* forms[] = {"events/ui/banner", "events/map/screen", "popups/popup"};
    // Names are copied, as they are needed after the app of the block below has ended.
    std::vector<std::string> refused, allowed;
    Findings findings;
    {
        const engine::TestApp app;
        shell::RegisterAllTypes();
        engine::ZipWriter zip;
        for (const engine::TypeInfo* type : engine::Types().All()) {
            if (!type->Class) continue;
            (type->IsForPackages ? allowed : refused).push_back(type->Name);
            // Each component gets one file per form, named by its type and the form's index, and
            // stands alone on a child node there.
            for (std::size_t form = 0; form < std::size(forms); ++form) {
                zip.Add(type->Name + std::to_string(form) + ".xml",
                    std::string("<Node from='") + forms[form] + "'><Node><" + type->Name +
                        "/></Node></Node>");
            }
        }
        const engine::Path package = engine::Path(app.Data()) / "package";
        ASSERT_TRUE(engine::Files().Write(package, zip.Finish()));
        CheckTemplatesAlive(package, findings);
    }
    std::set<std::string> expected;
    for (const std::string& name : refused) {
        for (std::size_t form = 0; form < std::size(forms); ++form)
            expected.insert(name + std::to_string(form) + ".xml:1: a package may not bring <" + name + ">");
    }
    // Without this, an empty list of types would let the comparison below pass with nothing tried.
    EXPECT_GT(refused.size(), 200u);
    const std::vector<std::string> faults = findings.Faults();
    EXPECT_EQ(std::set<std::string>(faults.begin(), faults.end()), expected);

    OfferedEvent event(SpoiledKinds[0], [&](const fs::path& folder) {
        std::string nodes;
        for (const std::string& name : allowed) {
            if (name != "Label") nodes += "<Node><" + name + "/></Node>";  // which is never alone
        }
        for (const char* file : {"banner.xml", "won.xml", "tutorial_1.xml"}) {
            std::string text = *engine::Files().Read(folder / file);
            // The last closing tag is that of the outermost node, so the new nodes become its last
            // children.
            text.insert(text.rfind("</Node>"), nodes);
            (void)engine::Files().Write(folder / file, text);
        }
        return "all that it may bring";
    });
    EXPECT_EQ(event.Play("event map\nwin 1"), "");
    EXPECT_EQ(event.Faults(), std::vector<std::string>());
}

/// A road without an end once led to an empty map that nobody could leave.
TEST(SpoiledEvents, WhoTapsOneThatIsRefusedIsToldSo) {
    OfferedEvent event(SpoiledKinds[0], [](const fs::path& folder) {
        auto look = *engine::ParseXml(*engine::Files().Read(folder / "screen.xml"), "screen.xml");
        // Only the children go; the finishNodes element itself stays, with its attributes.
        for (XmlElement& part : look.Children) {
            if (part.Name == "finishNodes") part.Children.clear();
        }
        (void)engine::Files().Write(folder / "screen.xml", Written(look));
        return "no finishNodes";
    });
    // The 2 counts the "settle" that Play puts in front.
    EXPECT_EQ(event.Play("event map"), "test:2: event map: its screen doesn't open");
    constexpr const char* tapItsBanner = "wait 3\ntap @banners/strip/slots/banner/banner/touch\nwait 3\n";
    EXPECT_EQ(event.Play(std::string(tapItsBanner) + "expect @popup/middle/panel/buttons/second"), "");
    // An ASSERT, because the next line reads the first fault and must not run on an empty list.
    ASSERT_FALSE(event.Faults().empty());
    EXPECT_TRUE(event.Faults()[0].ends_with("finishNodes needs a piece of road"));
}

}  // namespace tools
