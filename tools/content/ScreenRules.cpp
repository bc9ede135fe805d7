#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/data/XmlReader.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/scene/Node.h"
#include "engine/scene/Template.h"
#include "platform/native/IQuellAppController.h"
#include "screens/settings/EntryRoles.h"
#include "screens/settings/SettingsEntry.h"
#include "tools/content/ContentCheck.h"
#include "ui/kit/QuellSwitch.h"
#include "ui/windows/AbstractWindowView.h"
#include "ui/windows/UiSceneSettings.h"

#include <algorithm>
#include <set>
#include <sstream>
#include <typeinfo>

namespace tools {

namespace {

/// The line numbers of the items in a list of an XML file, in their order.
std::vector<int> LinesOf(const engine::XmlElement& root, std::string_view list) {
    std::vector<int> lines;
    const engine::XmlElement* items = root.Child(list);
    for (const auto& item : items ? items->Children : std::vector<engine::XmlElement>())
        lines.push_back(item.Line);
    return lines;
}

bool Has(const engine::Node& node, const engine::TypeInfo& type) {
    return std::ranges::any_of(node.Components(),
        [&](const auto& component) { return engine::ComponentClass::Of(*component).Type == type.Type; });
}

/// What is wrong with a window's template. The game finds a window by the component on its template's root.
std::string FaultOf(const ui::WindowTemplate& window) {
    const engine::TypeInfo* type = engine::Types().Find(window.Type);
    if (window.Type.empty() || !window.Template) return "it needs a type and a template";
    const auto from = engine::Assets().Find<engine::Template>(window.Template.Name());
    // If a window's template or component is missing, CheckNames reports it.
    if (!type || !type->Class || !from || Has(from->Root(), *type)) return {};
    return "the root of '" + window.Template.Name() + "' has no <" + window.Type + ">";
}

/// Checks the windows that a file lists, and adds their types to `known`.
void CheckWindows(const std::string& file,
    const engine::XmlElement& root,
    std::set<std::string>& known,
    Findings& findings) {
    const std::string name = file.substr(0, file.rfind('.'));
    const auto settings = engine::Assets().Find<ui::UiSceneSettings>(name);
    std::set<std::string> onPhones;
    for (const bool isTablet : {false, true}) {
        const std::vector<int> lines = LinesOf(root, isTablet ? "tablet" : "phone");
        std::set<std::pair<std::string, ui::QuellScreenOrientation>> listed;
        for (std::size_t i = 0; settings && i < lines.size(); ++i) {
            const ui::WindowTemplate& window = settings->Templates(isTablet)[i];
            known.insert(window.Type);
            if (!isTablet) onPhones.insert(window.Type);
            if (engine::Paths().ShippedFirst.empty() && !onPhones.contains(window.Type))
                findings.Add(file, lines[i], "phones have no " + window.Type + ": <phone> lacks it");
            if (const std::string fault = FaultOf(window); !fault.empty())
                findings.Add(file, lines[i], fault);
            if (!listed.emplace(window.Type, window.Orientation).second)
                findings.Add(file, lines[i], "an earlier row is for " + window.Type + ", too");
        }
    }
}

std::string FaultOf(const screens::SettingsEntry& entry) {
    const screens::EntryRole* role = screens::FindRole(entry.Id);
    const bool isSwitch = role && role->Switch.IsOn;
    if (isSwitch && (!entry.Row || !entry.Row->Root().Below<ui::QuellSwitch>()))
        return "'" + entry.Id + R"(' switches something: it needs row="kit/switch_row")";
    if (!entry.Row && !isSwitch && !entry.IsSpace() && !screens::LeadsSomewhere(entry))
        return "'" + entry.Id + "' leads nowhere: it needs a url, or a row in EntryRoles.cpp";
    if (!entry.Url.empty() && !entry.Url.starts_with("https://"))
        return "'" + entry.Url + "' doesn't begin with https://";
    if (entry.Url.find(' ') != entry.Url.npos) return "'" + entry.Url + "' has a space in it";
    for (const auto& [region, look] : entry.Regions) {
        if (!engine::FromName<platform::QuellRegion>(region)) return "no region is called '" + region + "'";
    }
    return {};
}

void CheckEntries(const std::string& file, const engine::XmlElement& root, Findings& findings) {
    const auto all = engine::Assets().Find<screens::SettingsEntries>(file.substr(0, file.rfind('.')));
    if (!all) return;
    const std::vector<int> lines = LinesOf(root, "entries");
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (const std::string fault = FaultOf(all->Entries[i]); !fault.empty())
            findings.Add(file, lines[i], fault);
    }
    std::set<std::string> onHub;
    for (const screens::CardOfEntries& card : all->Hub) {
        std::istringstream words(card);
        for (std::string id; words >> id;) {
            if (!onHub.insert(id).second) findings.Add(file, root.Line, "the hub has '" + id + "' twice");
            const auto entry = std::ranges::find(all->Entries, id, &screens::SettingsEntry::Id);
            if (entry != all->Entries.end() && !screens::LeadsSomewhere(*entry))
                findings.Add(
                    file, root.Line, "'" + id + "' leads nowhere, and the hub has only rows that do");
        }
    }
}

/// Finds buttons that are meant to show a press by their color, and have nothing that takes it.
void CheckButtons(const std::string& file, const engine::Node& node, Findings& findings) {
    for (const engine::Button* button : node.All<engine::Button>()) {
        const auto* target = button->Target ? button->Target.Get() : node.Get<engine::Graphic>();
        const bool isSeen = target && !dynamic_cast<const engine::TouchArea*>(target);
        // Derived buttons move, or color their own parts.
        const bool isByColor =
            typeid(*button) == typeid(engine::Button) && button->Colors.Pressed != button->Colors.Normal;
        if (isByColor && !isSeen)
            findings.Add(file, 1, "nobody sees a press on '" + node.Name + "': its <Button> needs a target");
    }
    for (const auto& child : node.Children()) CheckButtons(file, *child, findings);
}

}  // namespace

void CheckScreens(Findings& findings) {
    std::set<std::string> windows;
    std::vector<std::string> templates;
    for (const std::string& file : engine::Assets().List("", ".xml")) {
        const auto root = engine::ParseXml(engine::Assets().Read(file).ValueOr(""), file);
        if (root && root->Name == "Node") templates.push_back(file);
        if (root && root->Name == "UiSceneSettings") CheckWindows(file, *root, windows, findings);
        if (root && root->Name == "SettingsEntries") CheckEntries(file, *root, findings);
    }
    if (!findings.AreFilesRead || windows.empty()) return;  // a file that can't be read may name windows
    for (const std::string& file : templates) {
        const auto window = engine::Assets().Find<engine::Template>(file.substr(0, file.rfind('.')));
        if (window) CheckButtons(file, window->Root(), findings);
        const auto* view = window ? window->Peek<ui::AbstractWindowView>() : nullptr;
        const std::string type = view ? engine::Types().NameOf(engine::ComponentClass::Of(*view).Type) : "";
        if (view && !windows.contains(type))
            findings.Add(file, 1, "no windows.xml names a template for <" + type + ">, so it never opens");
    }
}

}  // namespace tools
