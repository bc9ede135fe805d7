#include "engine/debug/Script.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Dump.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TapFault.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/input/HitTest.h"
#include "engine/input/PointerEvents.h"
#include "engine/layout/Rect.h"
#include "engine/net/LocalServers.h"
#include "engine/net/Reachability.h"
#include "engine/plugins/Bridge.h"
#include "engine/plugins/Plugin.h"
#include "engine/scene/Clone.h"
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace engine {

namespace {

constexpr double LongestWait = 30;  // seconds to wait for a node

using Words = std::vector<std::string>;

/// Splits a line into words at its blanks. Quotes keep words together, `#` begins a comment.
Result<Words> Split(std::string_view line) {
    Words words;
    for (std::size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t' || line[i] == '\r') {
            ++i;
        } else if (line[i] == '#') {
            break;
        } else if (line[i] == '"') {
            const std::size_t end = line.find('"', i + 1);
            if (end == line.npos) return Fail("a quote isn't closed");
            words.emplace_back(line.substr(i + 1, end - i - 1));
            i = end + 1;
        } else {
            const std::size_t end = std::min(line.find_first_of(" \t\r", i), line.size());
            words.emplace_back(line.substr(i, end - i));
            i = end;
        }
    }
    return words;
}

std::optional<std::string_view> PathIn(std::string_view word) {
    if (!word.starts_with('@')) return std::nullopt;
    return word.substr(1);
}

/// Reads `count` numbers from the words of a script's line. `first` is the index of the first number.
Result<std::vector<float>> Numbers(const Words& words, std::size_t first, std::size_t count) {
    std::vector<float> numbers;
    for (std::size_t i = first; i < first + count; ++i) {
        double number = 0;
        if (i >= words.size()) return Fail("a number is missing");
        if (!ParseNumber(words[i], number)) return Fail("'" + words[i] + "' is no number");
        numbers.push_back(static_cast<float>(number));
    }
    return numbers;
}

/// Collects the `text` fields of a node and all below it: what players can read there.
class TextFinder final : public Visitor {
public:
    Words Found;
    std::vector<const Node*> Nodes;  // for each text the node that shows it
    void Look(const Node& node) {
        if (!node.Active()) return;
        for (const auto& component : node.Components()) VisitFields(*component, *this);
        Nodes.resize(Found.size(), &node);
        for (const auto& child : node.Children()) Look(*child);
    }
    void OnField(std::string_view name, const ValueType& type, void* field) override {
        if (name == "text" && type.Kind == ValueKind::Text) Found.push_back(TextValue::Get(field));
    }
};

struct NamedNode {
    const engine::Node* Node;
    Vec2 Middle;  // of the text, if there is one
};

/// Finds the node that a script names as `@segment`. If a text follows the name, finds the node of this name
/// that shows the text.
Result<NamedNode> FindNode(const Words& words) {
    const std::string_view path = PathIn(words[0]).value_or(words[0]);
    if (words.size() == 1) {
        if (const Node* node = FindShown(path)) return NamedNode{node, MiddleOf(*node)};
        return Fail("no such node is shown");
    }
    std::string others;
    for (const Node* node : FindAllShown(path)) {
        TextFinder texts;
        texts.Look(*node);
        for (std::size_t i = 0; i < texts.Found.size(); ++i) {
            if (texts.Found[i] == words[1]) return NamedNode{node, MiddleOf(*texts.Nodes[i])};
        }
        for (const std::string& text : texts.Found) others += (others.empty() ? "\"" : ", \"") + text + "\"";
    }
    return Fail(others.empty() ? "no such node is shown" : "there is only " + others);
}

Result<void> WaitFor(const ScriptBook::Call& call) {
    if (const auto path = PathIn(call.Words[0])) {
        for (double waited = 0; !FindShown(*path); waited += 1.0 / 60) {
            if (waited > LongestWait) return Fail("it didn't appear in 30 seconds");
            call.Hands.Step();
        }
        return {};
    }
    const auto seconds = Numbers(call.Words, 0, 1);
    if (!seconds) return Fail(seconds.Fault());
    call.Hands.Run((*seconds)[0]);
    return {};
}

/// Lists what can be tapped now, for error messages: "; there are @buttons/me, @panel/start".
std::string OthersToTap() {
    constexpr int most = 12;
    std::string others;
    int count = 0;
    for (const Node* top : Scenes().Tops()) {
        for (const auto* taker : top->AllBelow<PointerClick>()) {
            const auto& component = dynamic_cast<const Component&>(*taker);
            const Node& node = component.GetNode();
            const Rect* rect = node.Get<Rect>();
            if (!component.Effective() || !rect || !IsOnScreen(*rect)) continue;
            const Node* under = HitTest(MiddleOf(node) * Device().Scale()).Node;
            while (under && under != &node) under = under->Parent();
            if (!under || ++count > most) continue;
            const std::string parent = node.Parent() ? node.Parent()->Name + "/" : "";
            others += (others.empty() ? "; there are @" : ", @") + parent + node.Name;
        }
    }
    return others;
}

Result<void> Tap(const ScriptBook::Call& call) {
    if (PathIn(call.Words[0])) {
        if (const auto fault = FindTapFault()) {
            call.Hands.Step();  // what moves, such as a turning page, may pass below a button
            if (FindTapFault() == fault) return Fail(fault->Says);
        }
        const auto found = FindNode(call.Words);
        if (!found) return Fail(found.Fault() + (call.Words.size() == 1 ? OthersToTap() : ""));
        const auto& [node, middle] = *found;
        const Node* hit = HitTest(middle * Device().Scale()).Node;
        if (!hit) return Fail("nothing takes touches there now");
        const Node* below = hit;
        while (below && below != node) below = below->Parent();
        // A tap on a node without a graphic hits the graphic of a node around it. Then the node doesn't count
        // as covered.
        bool isOnTop = below != nullptr;
        for (const Node* above = node; above && !isOnTop; above = above->Parent()) {
            isOnTop = above == hit;
        }
        if (!isOnTop) return Fail("it is covered by " + hit->Path());
        call.Hands.Tap(middle);
        return {};
    }
    const auto at = Numbers(call.Words, 0, 2);
    if (!at) return Fail(at.Fault());
    const Vec2 point{(*at)[0], (*at)[1]};
    if (!Box({}, Device().Size() / Device().Scale()).Contains(point)) return Fail("that isn't on the screen");
    call.Hands.Tap(point);
    return {};
}

/// Reads `drag 100 400 300 400 0.2`. The last number is optional.
Result<void> DragFinger(const ScriptBook::Call& call) {
    const auto n = Numbers(call.Words, 0, call.Words.size());
    if (!n) return Fail(n.Fault());
    call.Hands.Drag({(*n)[0], (*n)[1]}, {(*n)[2], (*n)[3]}, n->size() > 4 ? (*n)[4] : 0.2f);
    return {};
}

Result<void> Pinch(const ScriptBook::Call& call) {
    const auto n = Numbers(call.Words, 0, call.Words.size());
    if (!n) return Fail(n.Fault());
    call.Hands.Pinch({(*n)[0], (*n)[1]}, (*n)[2], (*n)[3], n->size() > 4 ? (*n)[4] : 0.3f);
    return {};
}

Result<void> Expect(const ScriptBook::Call& call) {
    const Node* node = FindShown(PathIn(call.Words[0]).value_or(call.Words[0]));
    if (!node) return Fail("no such node is shown");
    if (call.Words.size() == 1) return {};
    TextFinder texts;
    texts.Look(*node);
    if (std::ranges::find(texts.Found, call.Words[1]) != texts.Found.end()) return {};
    if (texts.Found.empty()) return Fail("it has no text");
    return Fail("it says \"" + Join(texts.Found, "\", \"") + "\"");
}

Result<void> Gone(const ScriptBook::Call& call) {
    return FindNode(call.Words) ? Fail("it is still shown") : Result<void>();
}

Result<void> Background(const ScriptBook::Call& call) {
    constexpr std::pair<char, double> units[] = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
    std::string_view text = call.Words[0];
    double unit = 1, count = 0;
    for (const auto& [letter, seconds] : units) {
        if (!text.ends_with(letter)) continue;
        unit = seconds;
        text.remove_suffix(1);
        break;
    }
    if (!ParseNumber(text, count)) return Fail("'" + call.Words[0] + "' is no time; 3d, 5h, 20m and 90 are");
    call.Hands.Background(count * unit);
    return {};
}

/// Tells the local servers how to answer from now on, for example late or with errors.
Result<void> TellServer(const ScriptBook::Call& call) {
    return TellLocalServers(Join(call.Words, " "));
}

/// Changes the answers of a plugin's stand-in.
Result<void> Answers(const ScriptBook::Call& call) {
    Plugin* plugin = Bridge().Find(call.Words[0]);
    if (!plugin) return Fail("there is no such plugin");
    const auto text = Files().Read(call.Folder / call.Words[1]);
    if (!text) return Fail(text.Fault());
    const auto answers = Json::Parse(*text);
    if (!answers) return Fail(answers.Fault());
    plugin->SetAnswers(*answers);
    return {};
}

template <class F>
ScriptBook::Function Simply(F function) {
    return [function](const ScriptBook::Call& call) -> Result<void> {
        function(call);
        return {};
    };
}

}  // namespace

ScriptBook& Scripts() {
    return Singleton<ScriptBook>();
}

void ScriptBook::Add(std::string verb, std::string usage, std::string says, Function function) {
    const Words words = *Split(usage);
    const auto isNeeded = [](const std::string& word) { return !word.starts_with('['); };
    const auto least = static_cast<std::size_t>(std::ranges::count_if(words, isNeeded));
    _verbs[std::move(verb)] = {std::move(usage), std::move(says), least, words.size(), std::move(function)};
}

std::string ScriptBook::Help() const {
    std::string text;
    for (const auto& [name, verb] : _verbs)
        text += "\n" + name + (verb.Usage.empty() ? "" : " ") + verb.Usage + ": " + verb.Says;
    return text;
}

Result<void> ScriptBook::PlayLine(std::string_view line, const Path& folder) try {
    const auto split = Split(line);
    if (!split) return Fail(split.Fault());
    const Words& words = *split;
    if (words.empty()) return {};
    const auto verb = _verbs.find(words.front());
    if (verb == _verbs.end()) return Fail("there is no such verb; `help` lists them");
    const Words rest(words.begin() + 1, words.end());
    if (rest.size() < verb->second.Least || rest.size() > verb->second.Most) {
        return Fail("it is written: " + verb->first + " " + verb->second.Usage);
    }
    Player hands;
    return verb->second.Run({rest, hands, folder});
} catch (const std::exception& error) {  // a step of the script threw: perhaps a node has no rectangle
    return Fail(error.what());
}

Result<void> ScriptBook::Play(std::string_view text, std::string_view name, const Path& folder) {
    int number = 0;
    while (!text.empty()) {
        const std::string_view line = TakeUntil('\n', text);
        ++number;
        if (const auto played = PlayLine(line, folder); !played) {
            return Fail(std::string(name) + ":" + std::to_string(number) + ": " + std::string(Trim(line)) +
                        ": " + played.Fault());
        }
    }
    return {};
}

Result<void> ScriptBook::PlayFile(const Path& file) {
    const auto text = Files().Read(file);
    if (!text) return Fail(text.Fault());
    return Play(*text, file.string(), file.parent_path());
}

void StartScripts() {
    ScriptBook& book = Scripts();
    book.Add("wait", "SECONDS|@NODE", "so long, or until the node is shown", WaitFor);
    book.Add("tap",
        "@NODE|X [TEXT|Y]",
        "as a finger does; of several nodes the one that says so: tap @segment \"Evening\", or tap "
        "@segment#2",
        Tap);
    book.Add("drag", "X Y X Y [SECONDS]", "one finger from there to there", DragFinger);
    book.Add("pinch",
        "X Y DISTANCE DISTANCE [SECONDS]",
        "two fingers around a point, from that distance to this one",
        Pinch);
    book.Add("back", "", "the back key", Simply([](const auto& call) { call.Hands.Back(); }));
    book.Add("type", "TEXT", "as on the keyboard", Simply([](const auto& call) {
        call.Hands.Type(call.Words[0]);
    }));
    book.Add("turn", "", "the device to its other side", Simply([](const auto& call) {
        Device().Turn();
        call.Hands.Step();
    }));
    book.Add("background",
        "SECONDS|3d",
        "leaves the game and comes back so much later; reminders that came are logged",
        Background);
    book.Add("server",
        "PATH FAULT [WORD] [WORD]",
        "what that local server does from now on: late 5, cut, stalled, wrong, status 503, fine, and words "
        "of its own",
        TellServer);
    book.Add("offline", "", "no network", Simply([](const auto&) { SetReachability(Reach::None); }));
    book.Add("online", "", "a network again", Simply([](const auto&) { SetReachability(Reach::Local); }));
    book.Add(
        "answers", "CLASS FILE", "what that native plugin answers from now on: assets/standins", Answers);
    book.Add("expect", "@NODE [TEXT]", "the node is shown, and says that", Expect);
    book.Add("gone", "@NODE [TEXT]", "no such node is shown, or none that says so", Gone);
    book.Add("shot", "FILE", "a picture of the screen", [](const auto& call) {
        return SaveScreenshot(call.Words[0]);
    });
    book.Add("dump", "", "all nodes with their fields into the log", Simply([](const auto&) {
        Log().Info(Dump());
    }));
    book.Add("help", "", "this list", Simply([](const auto&) { Log().Info(Scripts().Help()); }));
}

}  // namespace engine
