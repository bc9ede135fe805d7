#include "tools/content/TemplateTrial.h"

#include "engine/assets/Pack.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/Types.h"
#include "engine/data/ValueText.h"
#include "engine/data/XmlReader.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Scenes.h"
#include "shell/startup/Start.h"

#include <sys/time.h>

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace tools {

namespace {

constexpr std::string_view Begins = "trying ", Fault = "fault ";

std::vector<std::string> TemplatesIn(const engine::Path& package) {
    std::vector<std::string> templates;
    const auto pack = engine::Pack::Open(package);
    for (const std::string& file : pack ? (*pack)->Names() : std::vector<std::string>()) {
        const auto root = engine::ParseXml((*pack)->Read(file).ValueOr(""), file);
        if (file.ends_with(".xml") && root && root->Name == "Node")
            templates.push_back(file.substr(0, file.rfind('.')));
    }
    return templates;
}

/// Ends this program when it has worked for too long. Only processor time counts, because the machine may be
/// busy with other programs.
void EndAfterMuchWork() {
    constexpr time_t longest = 60;  // seconds of processor time that this program may take
    const itimerval limit{{}, {longest, 0}};
    ::setitimer(ITIMER_PROF, &limit, nullptr);
}

/// Prints the pictures that are stretched because their place has other proportions. If a place grows with
/// the screen, its picture is meant to be stretched.
void PrintStretched(const std::string& name, const engine::Node& screen) {
    for (const engine::Image* image : screen.AllBelow<engine::Image>()) {
        const engine::Rect& place = engine::RectOf(image->GetNode());
        const bool isStretched = image->Kind == engine::ImageKind::Simple && !image->PreserveAspect;
        if (!image->Sprite || !isStretched || place.Anchors.Min != place.Anchors.Max) continue;
        const engine::Vec2 size = place.Size(), own = image->Sprite->NativeSize();
        if (std::fabs(size.X * own.Y - size.Y * own.X) <= 0.03f * size.Y * own.X) continue;
        std::printf(
            "%s%s.xml:1: '%s' is stretched from %g x %g to %g x %g; preserveAspect=\"true\" keeps it\n",
            Fault.data(),
            name.c_str(),
            engine::Assets().NameOf(image->Sprite.get()).c_str(),
            own.X,
            own.Y,
            size.X,
            size.Y);
    }
}

/// Prints new nodes that have no place of their own. The name of such a node is probably misspelt: it was
/// meant to change a node of the template with which this one begins.
void PrintStrangers(const std::string& file,
    const engine::XmlElement& element,
    const engine::Node* original,
    const engine::AssetScope* scope) {
    const std::string* start = element.Attribute("from");
    const auto begins = start ? engine::FindTemplate(*start, scope) : nullptr;
    if (begins) original = &begins->Root();
    for (const engine::XmlElement& child : element.Children) {
        const std::string* name = child.Attribute("name");
        if (child.Name != "Node" || !name) continue;
        const engine::Node* changed = original ? original->Find(*name) : nullptr;
        if (changed || child.Attribute("from") || child.Child("Rect") || child.Child("LayoutElement")) {
            PrintStrangers(file, child, changed, scope);
        } else {
            std::printf("%s%s:%d: there is no '%s' to change, and a new node needs its Rect\n",
                Fault.data(),
                file.c_str(),
                child.Line,
                name->c_str());
        }
    }
}

/// The path of the program `fletch`. It is found from the path of this program, which may also be a test.
std::string ToolProgram() {
    const engine::Path own = std::filesystem::read_symlink("/proc/self/exe");
    return own.parent_path().parent_path() / "tools" / "fletch";
}

}  // namespace

void CheckTemplatesAlive(const engine::Path& package, Findings& findings) {
    std::vector<std::string> left = TemplatesIn(package);
    while (!left.empty()) {
        // A game that crashes leaves its temporary files. They are beside the package, and are deleted with
        // it.
        const std::string folder = "TMPDIR=" + package.parent_path().string();
        std::vector<std::string> words{"env", folder, ToolProgram(), "content", "try", package.string()};
        words.insert(words.end(), left.begin(), left.end());
        const engine::ProcessResult game = engine::RunProcess(words);
        std::string last;
        for (std::string_view output = game.Output; !output.empty();) {
            const std::string_view line = engine::TakeUntil('\n', output);
            if (line.starts_with(Begins)) last = line.substr(Begins.size());
            if (!line.starts_with(Fault)) continue;
            findings.Add(line.substr(Fault.size()));
        }
        if (game.ExitCode == 0) return;
        const auto place = std::ranges::find(left, last);
        if (place == left.end()) throw std::runtime_error("templates can't be tried: " + game.Output);
        findings.Add(last + ".xml", 1, "the game dies of it, or takes for ever");
        left.erase(left.begin(), place + 1);
    }
}

std::string AllowedComponents() {
    std::string list;
    for (const engine::TypeInfo* type : engine::Types().All()) {
        if (type->Class && type->IsForPackages) list += (list.empty() ? "`" : ", `") + type->Name + "`";
    }
    return list;
}

int TryTemplates(Arguments arguments) {
    if (arguments.size() < 2) return 2;
    EndAfterMuchWork();
    engine::TestApp game;
    engine::Log().Silent = true;
    shell::StartGame({});
    game.Run(3);
    const auto pack = OrStop(engine::Pack::Open(engine::Path(arguments[0])));
    for (const std::string& name : arguments.subspan(1)) {
        EndAfterMuchWork();
        std::printf("%s%s\n", Begins.data(), name.c_str());
        std::fflush(stdout);
        try {
            const auto read = engine::Assets().Get<engine::Template>(name, pack.get());
            const std::string file = name + ".xml";
            PrintStrangers(
                file, OrStop(engine::ParseXml(OrStop(pack->Read(file)), file)), nullptr, pack.get());
            engine::Node& screen = engine::Scenes().Top().Add("trial");
            screen.Add<engine::CanvasScaler>();
            screen.Add<engine::Canvas>().Order = 1000;  // drawn above all windows
            engine::Instantiate(*read, &screen);
            game.Run(0.5);
            (void)engine::TakeScreenshot();
            PrintStretched(name, screen);
            game.Run(0.5);
            engine::Destroy(screen);
            game.Step();
        } catch (const std::runtime_error& error) {
            std::printf("%s%s\n", Fault.data(), error.what());
        }
    }
    return 0;
}

}  // namespace tools
