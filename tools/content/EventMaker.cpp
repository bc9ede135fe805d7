#include "tools/content/EventMaker.h"

#include "core/data/Crc32Algorithm.h"
#include "core/localization/TextTable.h"
#include "core/serializer/Records.h"
#include "engine/data/ValueText.h"
#include "engine/data/Zip.h"
#include "events/core/config/MasterConfig.h"
#include "events/core/packages/PackageContent.h"
#include "gallery/events/SampleEvent.h"
#include "platform/packed/HashValue.h"
#include "tools/Verbs.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/EventBalance.h"
#include "tools/levels/LevelFolder.h"
#include "tools/levels/RecordCheck.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>

namespace tools {

namespace {

using engine::XmlElement;
using events::EventPackageType;

constexpr const char* EventFile = "event.xml";

std::string Read(const engine::Path& file) {
    return OrStop(engine::Files().Read(file));
}
XmlElement ReadXml(const engine::Path& file) {
    return OrStop(engine::ParseXml(Read(file), file.string()));
}

/// The folder of an event. A name in one of its files means another file in this folder, or a file of the
/// game.
class Folder {
public:
    explicit Folder(engine::Path path) : _path(std::move(path)) {}

    bool Has(const std::string& file) const {
        const auto full = engine::FileStore::Inside(_path, file);
        return !file.empty() && full && std::filesystem::is_regular_file(*full);
    }
    /// Adds the file, all files that it names, all files that those name, and so on.
    void Add(const std::string& file, std::set<std::string>& files) const {
        if (!files.insert(file).second || !file.ends_with(".xml")) return;
        AddNamed(ReadXml(_path / file), file, files);
    }
    engine::Path operator/(const std::string& file) const { return _path / file; }
    const engine::Path& Path() const { return _path; }

private:
    void AddNamed(const XmlElement& element, const std::string& file, std::set<std::string>& files) const {
        const auto add = [&](std::string_view text) {
            while (!text.empty()) {
                std::string_view item = engine::Trim(engine::TakeUntil(';', text));
                const std::string name(engine::TakeUntil('#', item));  // without the part of a sheet
                const bool isPictureOrSound = name.ends_with(".svg") || name.ends_with(".png") ||
                                              name.ends_with(".pvr") || name.ends_with(".ogg");
                if (isPictureOrSound && !Has(name) && !engine::Files().Exists(engine::Paths().Shipped / name))
                    throw engine::ContentError(file, element.Line, "'" + name + "' is nowhere");
                if (Has(name)) Add(name, files);
                if (Has(name + ".xml")) Add(name + ".xml", files);
            }
        };
        for (const auto& attribute : element.Attributes) add(attribute.Value);
        add(element.Text);
        for (const XmlElement& child : element.Children) AddNamed(child, file, files);
    }

    engine::Path _path;
};

std::string Escaped(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        if (c == '&') {
            escaped += "&amp;";
        } else if (c == '<') {
            escaped += "&lt;";
        } else {
            escaped += c;
        }
    }
    return escaped;
}

/// Makes the packages and the offer of one event.
class Maker {
public:
    Maker(const engine::Path& folder, engine::Path to)
        : _folder(folder), _name(folder.filename()),
          _to(std::move(to)), _plan{nullptr,
                                  ReadXml(folder / EventFile),
                                  (folder / EventFile).string(),
                                  ReadXml(folder / "screen.xml"),
                                  ReadAwards(),
                                  OrStop(LevelFolder{folder / "levels"}.ReadInOrder())},
          _kind(ReadKind()) {
        _plan.Kind = &_kind;
        // Nobody could win an event with a faulty level.
        for (const gameplay::LevelData& level : _plan.Levels) {
            const auto faults = CheckRecord(level);
            if (!faults.empty())
                throw std::runtime_error(LevelFolder{folder / "levels"}.Tell(level.Id, faults.front()));
        }
    }

    void Make() {
        _offer.Meta.EventType = _kind.Id;
        _offer.Meta.AnalyticsId = _name;
        for (const PlannedAward& award : _plan.Awards) _offer.Awards.push_back({award.Id, award.Value});
        std::map<std::string, std::string> levels;  // made first: mistakes in event.xml are found at once
        for (const std::string& counts : WaysToCount(_plan)) levels[counts] = Levels(counts);
        for (const EventPackageType type : _kind.Packages) {
            if (type != EventPackageType::Levels) Add(type, Package(type), "");
        }
        for (const auto& [counts, bytes] : levels) {
            Add(EventPackageType::Levels, bytes, counts);
            _made["offer" + counts] = OrStop(core::WriteRecord(events::MasterConfig{true, {_offer}, {}}));
            _offer.Packages.pop_back();
        }
        _made["awards.xml"] = AwardBook();
        _made["kind"] = _kind.Name;
        // Files are only written when all of them are made. So after a mistake the old offer still fits the
        // old packages.
        for (const auto& [file, bytes] : _made) OrStop(engine::Files().Write(_to / file, bytes));
    }

private:
    void Add(EventPackageType type, const std::string& bytes, const std::string& counts) {
        std::string file = std::string(engine::NameOf(type)) + counts;
        file.front() = static_cast<char>(std::tolower(file.front()));
        _made[file] = bytes;
        const std::uint32_t crc = core::Crc32Algorithm::Compute(bytes);
        _offer.Packages.push_back({.PackageType = type,
            .PackageId = platform::HashValue::Hash(_name + counts),
            .UpdatedAtUnix = crc,
            .SizeBytes = static_cast<std::uint32_t>(bytes.size()),
            .Url = _name + "/" + file,
            .Crc = crc});
    }

    const events::EventTypeInfo& ReadKind() const {
        const std::string* kind = _plan.Event.Attribute("kind");
        std::string known;
        for (const gallery::KindSample& each : gallery::KindSamples()) {
            if (kind && each.Kind->Target == *kind) return *each.Kind;
            known.append(known.empty() ? "" : ", ").append(each.Kind->Target);
        }
        throw engine::ContentError(_plan.File, _plan.Event.Line, "an event needs its kind: " + known);
    }

    std::vector<PlannedAward> ReadAwards() const {
        std::vector<PlannedAward> awards;
        const XmlElement root = ReadXml(_folder / "awards.xml");
        const XmlElement* list = root.Child("awards");
        for (const XmlElement& item : list ? list->Children : std::vector<XmlElement>()) {
            const auto text = [&](const char* name) {
                const std::string* value = item.Attribute(name);
                return value ? *value : "";
            };
            std::int64_t value = 0, id = 0;
            if (!engine::ParseWhole(text("value"), value) || !engine::ParseWhole(text("id"), id) || id <= 0 ||
                text("name").empty() || text("picture").empty())
                throw engine::ContentError((_folder / "awards.xml").string(),
                    item.Line,
                    "an award needs a value, an id, a name and a picture");
            awards.push_back({static_cast<std::uint32_t>(value),
                static_cast<std::uint32_t>(id),
                text("name"),
                text("picture")});
        }
        return awards;
    }

    std::string Package(EventPackageType type) {
        switch (type) {
        case EventPackageType::Banner:
            return Files(type, _kind.BannerRoot);
        case EventPackageType::Resources:
            return Files(type, _kind.ResourcesRoot);
        case EventPackageType::Localization: {
            engine::ZipWriter package;
            package.Add(_kind.LocalizationRoot, Read(_folder / "texts.xml"));
            if (!_kind.SwapRoot.empty() && _folder.Has("swap.xml"))
                package.Add(_kind.SwapRoot, Read(_folder / "swap.xml"));
            return package.Finish();
        }
        case EventPackageType::Levels:
            break;  // `Levels` makes these packages, one for each way to count
        }
        return {};
    }

    /// Makes a package. Its root record says where every other record is. The package also has all files that
    /// these records name.
    std::string Files(EventPackageType type, std::string_view root) {
        std::set<std::string> files;
        std::string paths;
        const auto add = [&](std::string_view field, const std::string& name) {
            const bool isThere = _folder.Has(name + ".xml");
            if (isThere) _folder.Add(name + ".xml", files);
            if (isThere) paths += " " + std::string(field) + "=\"" + name + "\"";
            return isThere;
        };
        engine::ZipWriter package;
        for (const events::EventPart& part : events::PartsOf(_kind)) {
            const std::string name(part.Name);
            const bool isElsewhere = !part.IsNeeded && (name == "texts" || name == "sounds");
            if (part.Package != type || isElsewhere) continue;
            if (name == "texts") {
                paths += " " + std::string(part.PathField) + "=\"texts\"";
                package.Add("texts.xml", Read(_folder / "texts.xml"));
            } else if (!add(part.PathField, name) && part.IsNeeded) {
                throw std::runtime_error((_folder / name).string() + ".xml is missing");
            }
        }
        const std::string sheetColors = std::string(_kind.ColorPrefix) + "action_sheet_";
        const bool hasSheetColors = Read(_folder / "colors.xml").find(sheetColors) != std::string::npos;
        if (type == EventPackageType::Resources && hasSheetColors)
            paths += " " + std::string(_kind.OwnActionSheet) + "=\"true\"";
        package.Add(root, "<" + std::string(root.substr(0, root.find('.'))) + paths + "/>\n");
        for (const std::string& file : files) OrStop(AddFile(package, _folder.Path(), file));
        return package.Finish();
    }

    std::string Levels(const std::string& counts) const {
        std::vector<platform::RpkResource> resources = MakeBalance(_plan, counts);
        for (const gameplay::LevelData& level : _plan.Levels) {
            resources.push_back({std::to_string(level.Id), OrStop(core::WriteRecord(level))});
        }
        return OrStop(platform::WritePackage(resources));
    }

    /// The rows for the awards' catalog. Their titles are texts of the event. The awards aren't a set,
    /// because of a set players only see the best one.
    std::string AwardBook() const {
        const auto texts =
            OrStop(core::TextTable::Read(Read(_folder / "texts.xml"), (_folder / "texts.xml").string()));
        std::string book = "<AwardBook>\n  <awards>\n";
        for (const PlannedAward& award : _plan.Awards) {
            book += "    <item id=\"" + std::to_string(award.Id) + "\" picture=\"" +
                    engine::Path(award.Picture).stem().string() + "\"><titles>";
            const auto title = texts.All().find(std::string(_kind.TextPrefix) + "award_" + award.Name);
            if (title != texts.All().end()) {
                for (const auto& [language, text] : title->second.ByLanguage) {
                    book += "<item key=\"" + language + "\">" + Escaped(text) + "</item>";
                }
            }
            book += "</titles></item>\n";
        }
        return book + "  </awards>\n</AwardBook>\n";
    }

    Folder _folder;
    std::string _name;
    engine::Path _to;
    EventPlan _plan;
    const events::EventTypeInfo& _kind;
    events::MasterConfigEvent _offer;
    std::map<std::string, std::string> _made;  // the content of the files to write, by name
};

}  // namespace

const events::EventTypeInfo& EventKind(std::uint32_t id) {
    const auto kind = std::ranges::find(
        gallery::KindSamples(), id, [](const gallery::KindSample& each) { return each.Kind->Id; });
    return *kind->Kind;
}

std::string FilesOfEvents() {
    std::vector<std::string_view> names;
    for (const auto& [kind, sample] : gallery::KindSamples()) {
        for (const events::EventPart& part : events::PartsOf(*kind)) {
            if (std::ranges::find(names, part.Name) == names.end()) names.push_back(part.Name);
        }
    }
    std::string table = "| file |";
    for (const auto& [kind, sample] : gallery::KindSamples())
        table.append(" ").append(kind->Target).append(" |");
    table += " begins with |\n|---|---|---|---|---|\n";
    for (const std::string_view name : names) {
        std::string_view model;
        table.append("| `").append(name).append(".xml` |");
        for (const auto& [kind, sample] : gallery::KindSamples()) {
            const char* has = "";
            for (const events::EventPart& part : events::PartsOf(*kind)) {
                if (part.Name != name) continue;
                if (!part.Entry.Model.empty()) model = part.Entry.Model;
                const bool isNeeded = part.IsNeeded || name == "awards";  // an event's offer needs an award
                if (isNeeded || !*has) has = isNeeded ? " must" : " may";
            }
            table.append(has).append(" |");
        }
        table.append(model.empty() ? " |\n" : " `" + std::string(model) + "` |\n");
    }
    return table;
}

bool IsKeyOfEvents(std::string_view key) {
    return std::ranges::any_of(gallery::KindSamples(), [key](const auto& each) {
        return key.starts_with(each.Kind->TextPrefix) || key.starts_with(each.Kind->ColorPrefix);
    });
}

void MakeEvent(const engine::Path& folder, const engine::Path& to) {
    // The event's name is a part of the addresses of its packages.
    const std::string name = folder.filename();
    if (name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") != name.npos)
        throw std::runtime_error(folder.string() + ": an event's folder has only a-z, 0-9 and _ in its name");
    Maker(folder, to).Make();
}

engine::Path MadeEvent(const engine::Path& folder) {
    return engine::Path("servers/liveops") / folder.filename();
}

}  // namespace tools
