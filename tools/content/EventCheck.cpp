#include "core/localization/TextTable.h"
#include "core/serializer/Records.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/ValueText.h"
#include "engine/data/XmlReader.h"
#include "engine/debug/TestApp.h"
#include "events/core/life/StagesBalance.h"
#include "events/core/packages/EventColors.h"
#include "events/core/packages/PackageContent.h"
#include "events/core/ui/EventFace.h"
#include "events/core/ui/EventLooks.h"
#include "events/map/layout/MapLook.h"
#include "events/postcard/cards/PostcardLook.h"
#include "events/preparation/balance/Balance.h"
#include "events/preparation/field/FieldLook.h"
#include "platform/packed/RPKPackageParser.h"
#include "servers/Calendar.h"
#include "shell/startup/AllTypes.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/EventMaker.h"
#include "tools/content/TemplateTrial.h"
#include "tools/levels/LevelChecks.h"
#include "tools/levels/LevelFolder.h"

#include <algorithm>
#include <initializer_list>
#include <map>
#include <set>

namespace tools {

namespace {

using events::EventPackageType;

class LevelsFile final : public events::LevelsPackage {
public:
    // `Initialize` logs the file's faults, so its result isn't needed.
    explicit LevelsFile(const engine::Path& file) { (void)_parser.Initialize(file); }
    std::optional<std::string> Read(std::uint32_t nameHash) const override {
        return _parser.ResourceBytes(nameHash);
    }

private:
    platform::RPKPackageParser _parser;
};

/// Compares the event's stages with the screen that shows them. Returns a fault with its file, or an empty
/// text.
std::string FaultOfStages(
    std::string_view name, const events::LevelsPackage& levels, const events::EventContent& content) {
    const auto balance = levels.Record<events::StagesBalance>(name);
    if (!balance) return "event.xml:1: " + balance.Fault();
    const auto map = content.Get<events::map::MapLook>("screen");
    if (map && map->MedalsBadgeIcons.size() < balance->Awards.size())
        return "screen.xml:1: there are fewer pictures of awards than awards";
    const auto cards = content.Get<events::postcard::PostcardLook>("screen");
    if (cards && cards->Cards.size() != balance->Stages.size())
        return engine::Format("screen.xml:1: it has {0} cards, but event.xml has {1} stages",
            cards->Cards.size(),
            balance->Stages.size());
    return {};
}

std::string FaultOfPreparation(const events::LevelsPackage& levels, const events::EventContent& content) {
    using namespace events::preparation;
    const auto balance = Balance::Read(levels, {}, [](const auto&, const char*, const auto&) {});
    if (!balance) return "event.xml:1: " + balance.Fault();
    const auto look = content.Get<FieldLook>("screen");
    if (!look) return {};
    const auto steps = balance->Segment.FieldSteps(balance->Event.LevelsMode);
    if (look->Steps.size() != steps.size())
        return engine::Format("screen.xml:1: its steps have {0} pictures, but event.xml has {1} steps",
            look->Steps.size(),
            steps.size());
    if (const std::string fault = look->Faults(true); !fault.empty()) return "screen.xml:1: " + fault;
    const std::string fault = balance->Segment.FaultsWith(*look);
    return fault.empty() ? "" : "event.xml:1: " + fault;
}

/// A fault in words for authors, with the line of the thing that it is about. The game's own names for faults
/// are for its log: "screen.xml:1: item_3_same_5_id".
std::string InWords(const engine::Path& folder, const std::string& fault) {
    static constexpr struct {
        std::string_view Token, Words;
    } known[] = {{"_id", "another thing has the same id"},
        {"_sort", "a light has the same sortingIndex"},
        {"_null", "it needs a picture"},
        {"_negative", "it lies left of the field, or below it"}};
    const std::string file = fault.substr(0, fault.find(':')), token = fault.substr(fault.rfind(' ') + 1);
    const auto row =
        std::ranges::find_if(known, [&](const auto& each) { return token.find(each.Token) != token.npos; });
    const std::size_t digit = token.find_first_of("0123456789");
    if (row == std::end(known) || digit == token.npos) return fault;
    const std::string text = engine::Files().Read(folder / file).ValueOr("");
    std::size_t at = token.starts_with("lighting") ? text.find("<lighting") : 0;
    for (int left = std::stoi(token.substr(digit)); left >= 0; --left) {
        const std::size_t next = text.find("<item ", at + 1);
        if (next != text.npos) at = next;
    }
    const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(at), '\n');
    return engine::Format("{0}:{1}: {2}", file, line, row->Words);
}

/// Checks the nodes that show awards. Such a node has the name of its award, and shows nothing if no award
/// has this name.
void CheckAwardPlaces(const std::string& file,
    const engine::XmlElement& element,
    const std::set<std::string>& names,
    Findings& findings) {
    const std::string *from = element.Attribute("from"), *name = element.Attribute("name");
    if (from && *from == "events/ui/award" && name && !names.contains(*name))
        findings.Add(file, element.Line, "no award is called '" + *name + "'");
    for (const engine::XmlElement& child : element.Children) CheckAwardPlaces(file, child, names, findings);
}

/// Checks the texts of the awards and the nodes that show them. The texts' keys are built from the awards'
/// names, so no file contains these keys.
void CheckAwards(const engine::Path& folder,
    const events::EventTypeInfo& kind,
    const events::EventContent& content,
    bool haveTexts,
    Findings& findings) {
    const auto awards = content.Get<events::EventAwards>("awards");
    const auto texts = content.Feature()->Texts;
    if (!awards || !texts) return;
    std::set<std::string> names{"award"};  // a node with the name "award" shows the first award
    for (const events::EventAward& award : awards->Awards) names.insert(award.Name);
    const auto checkPlaces = [&](const char* file, const std::set<std::string>& known) {
        const auto root = engine::ParseXml(engine::Files().Read(folder / file).ValueOr(""), file);
        if (root) CheckAwardPlaces(file, *root, known, findings);
    };
    checkPlaces("won.xml", names);
    checkPlaces("given.xml", {"award"});
    for (const events::EventAward& award : awards->Awards) {
        const std::string name = std::string(kind.TextPrefix) + "award_" + award.Name;
        for (const std::string& key : {name, name + "_text"}) {
            if ((key == name || haveTexts) && !texts->Find(key, "en"))
                findings.Add("awards.xml",
                    LineOf(folder / "awards.xml", {"\"" + award.Name + "\""}),
                    "no text has the key '" + key + "'");
        }
    }
}

/// The awards' numbers in the catalog, which players' saves keep for ever.
std::multimap<std::string, int> AwardIds(const engine::Path& file) {
    const auto root = engine::ParseXml(engine::Files().Read(file).ValueOr(""), file.string());
    const engine::XmlElement* awards = root ? root->Child("awards") : nullptr;
    std::multimap<std::string, int> ids;  // with their lines
    for (const auto& award : awards ? awards->Children : std::vector<engine::XmlElement>()) {
        if (const std::string* id = award.Attribute("id")) ids.emplace(*id, award.Line);
    }
    return ids;
}

/// Checks the numbers of the awards. A copied event may still have those of the first event.
void CheckAwardIds(const engine::Path& folder, Findings& findings) {
    const auto own = AwardIds(folder / "awards.xml");
    for (const auto& [id, line] : own) {
        if (line != own.find(id)->second) findings.Add("awards.xml", line, "another award has the id " + id);
        // Each time the event comes again, the numbers of its awards grow by a thousand.
        std::int64_t number = 0;
        if (engine::ParseWhole(id, number) && (number <= 10'000 || number >= 11'000))
            findings.Add("awards.xml", line, id + " doesn't lie between 10000 and 11000");
    }
    for (const std::string& name : engine::Files().List(folder.parent_path())) {
        if (name == folder.filename()) continue;
        for (const auto& [id, line] : AwardIds(folder.parent_path() / name / "awards.xml")) {
            if (const auto same = own.find(id); same != own.end())
                findings.Add("awards.xml", same->second, id + " is an award of " + name);
        }
    }
}

/// Finds levels that a copied event still has from the first event, so that players know them.
void CheckLeftovers(const engine::Path& folder, Findings& findings) {
    for (const std::string& name : engine::Files().List(folder.parent_path())) {
        const engine::Path other = folder.parent_path() / name;
        if (name == folder.filename() || !std::filesystem::is_directory(other)) continue;
        std::vector<std::string> same;
        for (const std::string& level : engine::Files().List(folder / "levels")) {
            const auto text = engine::Files().Read(other / "levels" / level);
            if (level != LevelFolder::PlanName && text &&
                *text == engine::Files().Read(folder / "levels" / level).ValueOr(""))
                same.push_back("levels/" + level);
        }
        if (!same.empty()) {
            const std::string others =
                same.size() > 1 ? ", and " + std::to_string(same.size() - 1) + " more" : "";
            findings.Add(same.front(), 1, name + " has this level, too" + others);
        }
    }
}

/// Finds things that players would see in another place than the author meant, or only in part, or not at
/// all.
void CheckPlaces(const engine::Path& folder, const events::EventContent& content, Findings& findings) {
    const auto add = [&](const std::string& place, const std::string& fault) {
        findings.Add(
            "screen.xml", LineOf(folder / "screen.xml", {"\"" + place + "\""}), "'" + place + "' " + fault);
    };
    if (const auto look = content.Get<events::postcard::PostcardLook>("screen")) {
        for (const auto& card : look->Cards) {
            if (card.Picture && card.Picture->Size.X != card.Picture->Size.Y)
                add(card.Picture->Name, "isn't square, as its card is");
        }
    }
    const auto field = content.Get<events::preparation::FieldLook>("screen");
    const engine::Vec2 size = field && field->Background ? field->Background->NativeSize() : engine::Vec2();
    for (const auto& item : field ? field->Items : std::vector<events::preparation::FieldItem>()) {
        const bool isOutside = item.Position.X >= size.X || item.Position.Y >= size.Y;
        if (item.Picture && isOutside) add(item.Picture->Name, "lies right of the field, or above it");
    }
    const auto map = content.Get<events::map::MapLook>("screen");
    if (!map) return;
    std::vector<events::map::MapPiece> pieces = map->FinishNodes;
    pieces.insert(pieces.end(), {map->StartNode, map->MiddleNode});
    for (const events::map::MapPiece& piece : pieces) {
        for (const events::map::MapPlace& level : piece.Levels) {
            if (level.At.Y < 0 || level.At.Y > piece.Height)
                add(engine::Format("{0} {1}", level.At.X, level.At.Y),
                    "lies below or above its piece of the road");
        }
        for (const events::map::MapThing& thing : piece.Things) {
            if (std::ranges::find(map->Things, thing.From, &events::map::MapThings::Name) ==
                map->Things.end())
                add(thing.From, "is none of the things");
        }
    }
}

/// Finds files that this kind of event doesn't use and that no other file names.
void CheckForgotten(const engine::Path& folder, const std::set<std::string>& packed, Findings& findings) {
    const std::set<std::string> read{"event.xml", "awards.xml", "texts.xml"};
    for (const std::string& name : engine::Files().List(folder)) {
        if (name.ends_with(".xml") && !read.contains(name) && !packed.contains(name))
            findings.Add(name, 1, "its kind knows no such file, and no other file names it");
    }
}

void CheckPackages(const engine::Path& folder, const engine::Path& made, Findings& findings) {
    const auto offer =
        core::ReadRecord<events::MasterConfig>(engine::Files().Read(made / "offer").ValueOr(""));
    if (!offer) return findings.Add("offer: " + offer.Fault().Reason);
    const events::MasterConfigEvent& event = offer->Content.front();
    const events::EventTypeInfo& kind = EventKind(event.Meta.EventType);
    events::PackageContent content(kind, "checked");
    std::set<std::string> packed;
    core::FeatureContent own;  // the event's texts and colors, even if the game refuses the package
    for (const events::MasterConfigEventPackage& package : event.Packages) {
        const std::string name(engine::NameOf<EventPackageType>(package.PackageType));
        const engine::Path file = made / engine::Path(package.Url).filename();
        if (package.PackageType == EventPackageType::Levels) {
            const LevelsFile levels(file);
            const std::string fault = kind.Balance.empty() ? FaultOfPreparation(levels, content)
                                                           : FaultOfStages(kind.Balance, levels, content);
            if (!fault.empty()) findings.Add(InWords(folder, fault));
            continue;
        }
        auto opened = engine::Pack::Open(file);
        if (!opened) {
            findings.Add("package " + name + ": " + opened.Fault());
            continue;
        }
        for (const std::string& packedFile : (*opened)->Names()) packed.insert(packedFile);
        if (packed.contains(std::string(kind.SwapRoot))) packed.insert("swap.xml");
        if (auto texts = (*opened)->Get<core::TextTable>("texts")) own.Texts = std::move(texts);
        if (const auto colors = (*opened)->Get<events::EventColors>("colors")) colors->AddTo(own);
        const auto taken = content.Take(package.PackageType, std::move(*opened));
        if (!taken) findings.Add(InWords(folder, WithLine(folder, taken.Fault())));
        CheckTemplatesAlive(file, findings);
    }
    for (const std::string& fault : content.LeftOut()) findings.Add(InWords(folder, WithLine(folder, fault)));
    // If there is a fault, some files may only seem unused, because the check hasn't reached them.
    if (findings.Faults().empty()) CheckForgotten(folder, packed, findings);
    CheckPlaces(folder, content, findings);
    CheckAwards(folder, kind, content, !kind.Balance.empty(), findings);
    if (!kind.LocalizationRoot.empty()) own.Texts = content.Feature()->Texts;
    CheckEventKeys(folder, {.Kind = &kind, .Content = &content}, own, findings);
}

}  // namespace

void CheckCalendar(const engine::Path& events, Findings& findings) {
    // Without a calendar only the event itself is checked.
    if (!engine::Files().Exists(events / "calendar.xml")) return;
    for (const std::string& fault : servers::ReadCalendar(events).Faults) findings.Add(fault);
}

void CheckOffers(const engine::Path& events, Findings& findings) {
    const auto rows = servers::ReadCalendar(events).Rows;
    for (const std::string& name : engine::Files().List(events)) {
        const bool isOffered = std::ranges::any_of(
            rows, [&](const servers::CalendarRow& row) { return row.Event == name && !row.OnlyWhenAsked; });
        if (engine::Files().Exists(events / name / "event.xml") && !isOffered)
            findings.Add("calendar.xml", 1, "no <offer> brings players the event '" + name + "'");
    }
}

Findings CheckEvent(const engine::Path& folder) {
    Findings first, findings;
    for (const char* file : {"event.xml", "awards.xml", "texts.xml", "screen.xml"}) {
        if (!std::filesystem::exists(folder / file)) first.Add(std::string(file) + " is missing");
    }
    if (!first.Faults().empty()) return first;
    first = CheckPackage(folder);
    const engine::TestApp app;
    engine::Log().Silent = true;
    shell::RegisterAllTypes();
    const engine::Path made = engine::Path(app.Data()) / "made";
    const auto add = [&, place = folder.string() + "/"](std::string_view faults) {
        while (!faults.empty()) {
            std::string_view fault = engine::TakeUntil('\n', faults);
            if (fault.starts_with(place)) fault.remove_prefix(place.size());
            findings.Add(fault);
        }
    };
    try {
        MakeEvent(folder, made);
        CheckPackages(folder, made, findings);
    } catch (const std::runtime_error& error) {
        add(error.what());
    }
    CheckAwardIds(folder, findings);
    CheckLeftovers(folder, findings);
    CheckCalendar(folder.parent_path(), findings);

    const LevelFolder levels{folder / "levels"};
    const auto read = levels.Read();
    if (!read) add(read.Fault());
    const auto faults = read ? CheckEach(*read, {}) : std::vector<LevelFault>();
    for (const auto& [level, text] : faults) add(levels.Tell(level, text));
    const auto isOfColors = [](const std::string& fault) { return fault.starts_with("colors.xml:"); };
    // A color that seems to be missing may only be misspelt in colors.xml, and that fault is already named.
    if (std::ranges::any_of(first.Faults(), isOfColors))
        findings.Drop([](const std::string& fault) { return fault.starts_with("colors.xml:1: "); });
    first.AddNew(findings);
    return first;
}

}  // namespace tools
