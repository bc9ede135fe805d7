#include "events/core/packages/PackageContent.h"

#include "core/localization/TextTable.h"
#include "core/runtime/ScreenUtils.h"
#include "engine/base/Log.h"
#include "engine/data/XmlReader.h"
#include "events/core/packages/EventColors.h"
#include "services/content/OwnWindows.h"
#include "ui/sound/SoundSettings.h"
#include "ui/windows/UiSceneSettings.h"

#include <algorithm>
#include <set>

namespace events {

namespace {

using enum EventPackageType;

/// The click sound of the game's buttons. An event may replace it.
constexpr const char* GameClick = "button_click";

/// The path of a file in the event's package. Tablets get the file for tablets, if the package has one.
std::string PathFor(const std::map<std::string, std::string, std::less<>>& paths, std::string_view field) {
    const auto find = [&](const std::string& name) {
        const auto found = paths.find(name);
        return found == paths.end() ? "" : found->second;
    };
    std::string name(field);
    constexpr std::string_view phone = "Phone";
    const std::size_t at = name.find(phone);
    if (at != name.npos && core::ScreenUtils::IsTablet()) {
        const std::string tablet = find(std::string(name).replace(at, phone.size(), "Tablet"));
        if (!tablet.empty()) return tablet;
    }
    return find(name);
}

/// Replaces texts of the event's kind with the event's own. `<item key="…_title" value="sea_title"/>` gives
/// the title the text `sea_title`.
engine::Result<void> SwapTexts(core::TextTable& texts, std::string_view swaps) {
    const auto list = engine::ParseXml(swaps, "swap.xml");
    if (!list) return engine::Fail(list.Fault());
    // All texts are replaced together at the end, because two texts may take each other's place.
    core::TextTable::Texts swapped;
    for (const engine::XmlElement& swap : list->Children) {
        const std::string *key = swap.Attribute("key"), *other = swap.Attribute("value");
        const std::string place = "swap.xml:" + std::to_string(swap.Line) + ": ";
        if (!key || !other) return engine::Fail(place + "it needs a key and a value");
        // If there is no such text, the usual one stays. `./fletch content check` tells the author.
        const auto found = texts.All().find(*other);
        if (found != texts.All().end()) swapped.insert_or_assign(*key, found->second);
    }
    texts.Put(std::move(swapped));
    return {};
}

}  // namespace

std::vector<EventPart> PartsOf(const EventTypeInfo& kind) {
    const auto& paths = kind.Paths;
    const bool hasTextsApart = !kind.LocalizationRoot.empty();
    using Sounds = ui::SoundEngineSettingsScriptable;
    std::vector<EventPart> parts{EventPart::Of<core::TextTable>(Banner, "texts", paths.Texts),
        EventPart::Of<EventColors>(Banner, "colors", paths.Colors),
        EventPart::Of<Sounds>(Banner, "sounds", paths.Sounds, !hasTextsApart),
        EventPart::Of<core::TextTable>(Resources, "texts", paths.Texts, !hasTextsApart),
        EventPart::Of<EventColors>(Resources, "colors", paths.Colors),
        EventPart::Of<Sounds>(Resources, "sounds", paths.Sounds),
        EventPart::Of<ui::UiSceneSettings>(Resources, "windows", "UiSceneSettingsPath", false)};
    parts.insert(parts.end(), kind.Parts.begin(), kind.Parts.end());
    return parts;
}

PackageContent::PackageContent(const EventTypeInfo& kind, std::string name, std::string click)
    : _kind(kind), _name(std::move(name)), _click(std::move(click)) {
    Join();
}

engine::Result<void> PackageContent::Take(
    EventPackageType type, std::shared_ptr<const engine::Pack> package) {
    auto opened = Open(type, std::move(package));
    if (!opened) return engine::Fail(opened.Fault());
    _opened.insert_or_assign(type, std::move(*opened));
    Join();
    return {};
}

engine::Result<PackageContent::Opened> PackageContent::Open(
    EventPackageType type, std::shared_ptr<const engine::Pack> package) const {
    Opened opened;
    opened.All = package;
    const std::string_view root = type == Banner      ? _kind.BannerRoot
                                  : type == Resources ? _kind.ResourcesRoot
                                                      : _kind.LocalizationRoot;
    const auto bytes = package->Read(root);
    if (!bytes) {
        return engine::Fail(std::string("Has no ") + (type == Banner         ? "BannerData"
                                                         : type == Resources ? "BundleData"
                                                                             : "Localization"));
    }
    if (type == Localization) {
        auto texts = core::TextTable::Read(*bytes, root);
        if (!texts) return engine::Fail(texts.Fault());
        if (!_kind.SwapRoot.empty() && package->Contains(_kind.SwapRoot)) {
            const auto swapped = SwapTexts(*texts, package->Read(_kind.SwapRoot).ValueOr(""));
            if (!swapped) return engine::Fail("swap dict error: " + swapped.Fault());
        }
        opened.Texts = std::make_shared<core::TextTable>(std::move(*texts));
        return opened;
    }
    const auto data = engine::ParseXml(*bytes, root);
    if (!data) return engine::Fail(data.Fault());
    for (const auto& [name, value] : data->Attributes) opened.Paths[name] = value;

    std::vector<services::PackageEntry> entries;
    for (const EventPart& part : PartsOf(_kind)) {
        if (part.Package != type) continue;
        const std::string path = PathFor(opened.Paths, part.PathField);
        if (path.empty() && part.IsNeeded) return engine::Fail("Has no " + std::string(part.PathField));
        if (path.empty()) continue;
        services::PackageEntry entry = part.Entry;
        // The game asks for a file by the name of its part, such as "banner". `Paths` leads from this name to
        // the file's path.
        entry.Name = opened.Paths.emplace(part.Name, path).first->second;
        entries.push_back(entry);
    }
    // The package's windows belong to no scene of the game. Only the event opens them.
    const std::set<services::ProjectScenes> noScene;
    auto files = services::FeaturePackage::Open(
        _name + "_" + std::to_string(static_cast<int>(type)), std::move(package), entries, noScene);
    if (!files) return engine::Fail(files.Fault().Why);
    opened.Files = std::move(*files);
    CheckWindows(opened);
    return opened;
}

void PackageContent::CheckWindows(Opened& opened) const {
    const auto windows = opened.Files->Get<ui::UiSceneSettings>(PathFor(opened.Paths, "windows"));
    if (!windows) return;
    opened.FaultOfWindows =
        services::FaultOfOwnWindows(*windows, {_kind.Windows, "events/ui/windows", "popups/windows"});
    if (opened.FaultOfWindows.empty()) return;
    engine::Log().Warning(_name + ": " + opened.FaultOfWindows);
    opened.Paths.erase("windows");
}

std::vector<std::string> PackageContent::LeftOut() const {
    std::vector<std::string> all;
    for (const auto& [type, opened] : _opened) {
        if (opened.Files)
            all.insert(all.end(), opened.Files->LeftOut().begin(), opened.Files->LeftOut().end());
        if (!opened.FaultOfWindows.empty()) all.push_back(opened.FaultOfWindows);
    }
    return all;
}

/// Joins the texts, colors, sounds and files of all packages into one new content. Open windows keep the old
/// content.
void PackageContent::Join() {
    auto all = std::make_shared<core::FeatureContent>();
    auto texts = std::make_shared<core::TextTable>();
    all->TextPrefix = _kind.TextPrefix;
    for (const auto& [type, opened] : _opened) {  // a later package replaces the values of earlier ones
        if (opened.Texts) texts->Put(opened.Texts->All());
        if (!opened.Files) continue;
        const core::FeatureContent& one = *opened.Files->Content();
        if (one.Texts) texts->Put(one.Texts->All());
        for (const auto& [key, color] : one.Colors) all->Colors[key] = color;
        for (const auto& [id, own] : one.Sounds) all->Sounds[id] = own;
        if (const auto colors = opened.Files->Get<EventColors>(PathFor(opened.Paths, _kind.Paths.Colors)))
            colors->AddTo(*all);
    }
    all->Texts = std::move(texts);
    if (!_click.empty()) {
        all->Sounds[GameClick] = _click;
        all->Sounds[std::string(_kind.ClickSound)] = _click;  // of the buttons on the event's screen
    } else if (!_kind.ClickSound.empty()) {
        const auto own = all->Sounds.find(_kind.ClickSound);
        all->Sounds[GameClick] = own == all->Sounds.end() ? std::string(_kind.ClickSound) : own->second;
    }
    _feature = std::move(all);
}

bool PackageContent::IsOn(std::string_view setting) const {
    return std::ranges::any_of(_opened, [setting](const auto& package) {
        const auto value = package.second.Paths.find(setting);
        return value != package.second.Paths.end() && value->second == "true";
    });
}

std::shared_ptr<const engine::Pack> PackageContent::Files(EventPackageType type) const {
    const auto package = _opened.find(type);
    return package == _opened.end() ? nullptr : package->second.All;
}

std::shared_ptr<const void> PackageContent::Find(std::type_index type, std::string_view part) const {
    for (const auto& [package, opened] : _opened) {
        const auto path = opened.Paths.find(part);
        if (path == opened.Paths.end() || !opened.Files) continue;
        if (auto found = opened.Files->Find(type, path->second)) return found;
    }
    return nullptr;
}

}  // namespace events
