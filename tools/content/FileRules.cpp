#include "core/localization/LocalizedSdfTextField.h"
#include "core/localization/Mirroring.h"
#include "core/localization/TextTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Keys.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/data/XmlReader.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/sound/Clip.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/KeyUse.h"

#include <algorithm>
#include <cstdlib>
#include <exception>
#include <regex>
#include <set>
#include <string_view>

namespace tools {

namespace {

template <class T>
void Load(const std::string& file) {
    (void)engine::Assets().Get<T>(file);
}

std::string ReadText(const std::string& file) {
    auto text = engine::Assets().Read(file);
    if (!text) throw engine::AssetError(text.Fault());
    return *std::move(text);
}

void ReadJson(const std::string& file) {
    if (const auto json = engine::Json::Parse(ReadText(file)); !json)
        throw engine::AssetError(file + ": " + json.Fault());
}

/// Finds a label that would be mirrored in Arabic windows; empty if there is none.
std::string MirroredLabel(const engine::Node& node) {
    std::vector<engine::Label*> labels = node.AllBelow<engine::Label>();
    if (auto* own = node.Get<engine::Label>()) labels.push_back(own);
    for (const engine::Label* label : labels) {
        const bool isTurnedBack =
            label->GetNode().InParents<core::LocalizedRectTransform>();  // a field in which the player types
        if (!isTurnedBack && !label->Get<core::LocalizedSdfTextField>()) return label->GetNode().Path();
    }
    return {};
}

/// The folder of the galleries, which only developers see.
constexpr std::string_view Gallery = "gallery/";

void BuildTemplate(const std::string& file) {
    // The template's components don't start below an inactive node. The services that they need don't exist
    // here.
    engine::Node& asleep = engine::Scenes().Top().Add("asleep");
    asleep.SetActive(false);
    const auto original = engine::Assets().Get<engine::Template>(file.substr(0, file.rfind('.')));
    const std::string mirrored = MirroredLabel(engine::Instantiate(*original, &asleep));
    engine::Destroy(asleep);
    if (!mirrored.empty() && !file.starts_with(Gallery)) {
        throw engine::AssetError(file + ": no LocalizedSdfTextField beside the label of " + mirrored);
    }
}

void BuildRecord(const std::string& file, const engine::XmlElement& root) {
    const engine::TypeInfo* type = engine::Types().Find(root.Name);
    if (!type || !type->Make)
        throw engine::ContentError(file, root.Line, "nothing is called <" + root.Name + ">");
    const auto record = type->Make();
    engine::XmlFieldReader(file, nullptr).Read(root, [&](engine::Visitor& visit) {
        type->Visit(record.get(), visit);
    });
}

void ReadSound(const std::string& file) {
    const auto clip = engine::ReadClip(ReadText(file));
    if (!clip) throw engine::AssetError(file + ": " + clip.Fault());
}

/// Finds a gradient that the game would draw elsewhere: it takes 0.4, which means 40 % of the shape, for
/// units, and 0 for the edge of the drawing.
void CheckGradient(const std::string& file, const engine::XmlElement& gradient, const std::string& text) {
    const auto fail = [&](const std::string& fault) {
        throw engine::ContentError(file, gradient.Line, fault);
    };
    if (std::ranges::count(gradient.Children, "stop", &engine::XmlElement::Name) == 1)
        fail("a gradient needs two stops");
    const std::string *id = gradient.Attribute("id"), *units = gradient.Attribute("gradientUnits");
    const bool isUsed = id && text.find("url(#" + *id + ")") != text.npos;
    if (!isUsed || (units && *units == "userSpaceOnUse")) return;
    for (const char* place : {"x1", "y1", "x2", "y2", "cx", "cy", "r"}) {
        const std::string* value = gradient.Attribute(place);
        if (value && !value->ends_with('%') && std::strtof(value->c_str(), nullptr) <= 1)
            fail(std::string(place) + "=\"" + *value + "\" isn't drawn: write all its places in percent");
    }
}

/// Finds parts of a drawing that the game can't draw.
void CheckAllIsDrawn(const std::string& file, const engine::XmlElement& element, const std::string& text) {
    if (std::ranges::find(engine::UndrawnInSvg, element.Name) != std::end(engine::UndrawnInSvg))
        throw engine::ContentError(
            file, element.Line, "<" + element.Name + "> isn't drawn: make paths of it");
    if (element.Name.ends_with("Gradient")) CheckGradient(file, element, text);
    for (const engine::XmlElement& child : element.Children) CheckAllIsDrawn(file, child, text);
}

/// Finds colors that the game doesn't know, and shapes that were copied from another drawing without their
/// gradient. Players would see the former in gray and the latter not at all.
void CheckColors(const std::string& file, const std::string& text) {
    const auto fail = [&](std::size_t at, const std::string& fault) {
        const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(at), '\n');
        throw engine::ContentError(file, static_cast<int>(line), fault);
    };
    // The words with which a color may begin. The game takes all others for gray.
    const std::string known = "none|url|rgb|black|white|gr[ae]y|red|green|blue|cyan|magenta|yellow";
    static const std::regex unknown(
        R"([^-](?:fill|stroke|stop-color)\s*[=:]\s*["']?\s*(?!(?:)" + known + R"()\b)([A-Za-z]{1,30}))");
    if (std::smatch found; std::regex_search(text, found, unknown))
        fail(static_cast<std::size_t>(found.position(1)),
            "'" + found.str(1) + "' isn't drawn: write a color like #FFFFFF");
    constexpr std::string_view begin = "url(#";
    for (std::size_t at = text.find(begin); at != text.npos; at = text.find(begin, at + 1)) {
        const std::size_t from = at + begin.size();
        const std::string id = text.substr(from, text.find(')', from) - from);
        if (text.find("id=\"" + id + "\"") == text.npos) fail(at, "there is no gradient '" + id + "'");
    }
}

void ReadPng(const std::string& file) {
    Load<engine::Sprite>(file);
    if (const auto png = engine::ReadPng(ReadText(file)); !png)
        throw engine::AssetError(file + ": " + png.Fault());
}

void ReadSvg(const std::string& file) {
    Load<engine::Sprite>(file);
    const std::string text = ReadText(file);
    const auto root = engine::ParseXml(text, file);
    if (!root) throw engine::AssetError(root.Fault());
    CheckAllIsDrawn(file, *root, text);
    CheckColors(file, text);
    const auto drawn = engine::DrawSvg(text, 1);
    if (drawn && std::ranges::count(drawn->Colors, 0u) == std::ssize(drawn->Colors))
        throw engine::ContentError(file, 1, "nothing is seen in it");
}

/// Reads an XML file as the type that its root element names.
void ReadXml(const std::string& file) {
    const auto root = engine::ParseXml(ReadText(file), file);
    if (!root) throw engine::AssetError(root.Fault());
    if (root->Name == "Node") {
        BuildTemplate(file);
    } else if (root->Name == "Texts") {
        Load<core::TextTable>(file.substr(0, file.rfind('.')));
    } else {
        BuildRecord(file, *root);
    }
}

constexpr struct {
    std::string_view Ending;
    void (*Read)(const std::string& file);
} Readers[] = {
    {".xml", &ReadXml},
    {".json", &ReadJson},
    {".svg", &ReadSvg},
    {".png", &ReadPng},
    {".pvr", &Load<engine::Sprite>},
    {".ogg", &ReadSound},
    {".wav", &ReadSound},
};

}  // namespace

void CheckFiles(Findings& findings) {
    const engine::Path package = engine::Paths().ShippedFirst;
    for (const auto& [ending, read] : Readers) {
        for (const std::string& file : engine::Assets().List("", ending)) {
            // When a package is checked, the game's own files are only read for the keys in them.
            if (!package.empty() && ending != ".xml" && !engine::Files().Exists(package / file)) continue;
            // An event's package is made from these files, but doesn't contain them.
            if (!package.empty() && (file == "event.xml" || file == "swap.xml")) continue;
            try {
                read(file);
            } catch (const std::exception& error) {
                if (ending == ".xml") findings.AreFilesRead = false;  // only XML files name other files
                const std::string fault = error.what();
                findings.Add(fault.find(file) == fault.npos ? file + ": " + fault : fault);
            }
        }
    }
}

void CheckUse(Findings& findings) {
    if (!findings.AreFilesRead || !engine::Paths().ShippedFirst.empty()) return;
    const engine::Path project = engine::Paths().Shipped.parent_path();
    std::set<std::string> names;
    const auto add = [&](const std::string& file, const std::string& name) {
        if (file.find(Gallery) == file.npos) names.insert(name.substr(0, name.find('#')));
    };
    for (const auto& key : engine::Singleton<engine::KeysRead>().All) add(key.File, key.Name);
    for (const Literal& literal : LiteralsIn(project / "content")) add("", literal.Text);
    for (const Literal& literal : AllLiterals())
        add(engine::Path(literal.File).lexically_relative(project),
            literal.Name == "List" ? literal.Text + "/" : literal.Text);

    // For a file with another fault, that one is enough.
    const std::vector<std::string> faults = findings.Faults();
    for (const auto& [ending, read] : Readers) {
        for (const std::string& file : engine::Assets().List("", ending)) {
            const std::string name = file.substr(0, file.rfind('.'));
            const auto isMeant = [&](const std::string& text) {
                return Names(text, file) || Names(text, name);
            };
            const auto isOfFile = [&](const std::string& fault) { return fault.starts_with(file + ":"); };
            if (!file.starts_with(Gallery) && std::ranges::none_of(names, isMeant) &&
                std::ranges::none_of(faults, isOfFile))
                findings.Add(file + ": nothing uses it");
        }
    }
}

}  // namespace tools
