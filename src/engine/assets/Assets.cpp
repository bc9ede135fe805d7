#include "engine/assets/Assets.h"

#include "engine/assets/ShippedFiles.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/data/XmlReader.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <algorithm>
#include <set>

namespace engine {

namespace {

std::shared_ptr<const void> LoadRecord(const TypeInfo& type, const AssetRequest& request) {
    const std::string file = request.Name + ".xml";
    const auto root = ParseXml(request.Read(".xml"), file);
    if (!root) throw AssetError(root.Fault());
    if (root->Name != type.Name) {
        throw ContentError(file, root->Line, Format("<{0}> where <{1}> is expected", root->Name, type.Name));
    }
    if (request.Scope && !type.IsForPackages)
        throw ContentError(file, root->Line, Format("a package may not bring <{0}>", type.Name));
    const std::shared_ptr<void> record = type.Make();
    XmlFieldReader reader(file, request.Scope);
    reader.Read(*root, [&](Visitor& visit) { type.Visit(record.get(), visit); });
    return record;
}

struct AssetSweeper : Tracked {};

}  // namespace

AssetCache& Assets() {
    return Singleton<AssetCache>();
}

void StartAssets() {
    Assets().AddLoader<std::string>(
        [](const AssetRequest& request) { return std::make_shared<const std::string>(request.Read()); });
    Assets().AddLoader<Template>([](const AssetRequest& request) {
        const auto read = ReadTemplate(request.Read(".xml"), request.Name, request.Scope);
        if (!read) throw AssetError(read.Fault());
        return *read;
    });
    SetTemplateFinder(
        [](std::string_view name, const AssetScope* scope) { return Assets().Get<Template>(name, scope); });
    Scenes().Loaded.Add(Singleton<AssetSweeper>(), [](const std::string&) { Assets().Sweep(); });
}

std::string AssetRequest::Read(std::string_view ending) const {
    auto bytes = Assets().Read(Name + std::string(ending), Scope);
    if (!bytes) throw AssetError(bytes.Fault());
    return std::move(*bytes);
}

bool AssetRequest::Exists(std::string_view ending) const {
    const std::string file = Name + std::string(ending);
    return (Scope && Scope->Contains(file)) || Assets().Exists(file);
}

bool AssetCache::Exists(std::string_view file) const {
    const auto path = ShippedFile(file);
    return path && Files().Size(*path).ValueOr(0) > 0;
}

Result<std::string> AssetCache::Read(std::string_view file, const AssetScope* scope) const {
    if (scope && scope->Contains(file)) return scope->Read(file);
    const auto path = ShippedFile(file);
    if (!path) return Fail(Format("'{0}' is no asset's name", file));
    auto ahead = TakeReadAhead(file);
    auto bytes = ahead ? Result<std::string>(std::move(*ahead)) : Files().Read(*path);
    if (!bytes) return Fail(Format("no asset '{0}'", file));
    if (const auto modified = Files().Modified(*path))
        _filesRead.insert_or_assign(std::string(file), *modified);
    return bytes;
}

std::shared_ptr<const void> AssetCache::Load(
    std::type_index type, std::string_view name, const AssetScope* scope) {
    const auto loader = _loaders.find(type);
    const TypeInfo* record = Types().Find(type);
    const bool isTemplate = type == typeid(Template);
    if (scope && (isTemplate || loader == _loaders.end()) && !scope->Contains(Format("{0}.xml", name))) {
        if (isTemplate && !Types().TemplatesForPackages().contains(name))
            throw AssetError(Format("'{0}' is neither in the package nor a template for packages", name));
        scope = nullptr;  // the asset isn't in the package, so it and all that it uses are the game's own
    }
    const Key key{type, std::string(name), scope};
    if (const auto known = _entries.find(key); known != _entries.end()) return known->second.Asset;

    constexpr std::size_t deepest = 32;  // the most assets that may load one another in a chain
    if (std::ranges::find(_loading, key) != _loading.end())
        throw AssetError(Format("'{0}' needs itself", name));
    if (_loading.size() == deepest) throw AssetError(Format("'{0}': too many assets need one another", name));
    constexpr std::ptrdiff_t mostTemplates = 100;  // of one package; each may take a megabyte
    const auto isOfPackage = [&](const auto& entry) {
        return entry.first.Type == type && entry.first.Scope == scope;
    };
    if (scope && isTemplate && std::ranges::count_if(_entries, isOfPackage) >= mostTemplates)
        throw AssetError(Format("'{0}': the package has more than 100 templates", name));
    _loading.push_back(key);
    struct Level {
        std::vector<Key>& Loading;
        ~Level() { Loading.pop_back(); }
    } const level{_loading};

    const std::size_t mark = std::min(name.find('#'), name.size());
    const AssetRequest request{
        std::string(name.substr(0, mark)), std::string(name.substr(std::min(mark + 1, name.size()))), scope};
    std::shared_ptr<const void> asset;
    if (loader != _loaders.end()) {
        asset = loader->second(request);
    } else if (record && record->Make) {
        asset = LoadRecord(*record, request);
    } else {
        throw std::logic_error(
            "no loader for " + Types().NameOf(type) + ": has its module's RegisterTypes() run?");
    }
    if (!asset) throw AssetError(Format("'{0}' can't be loaded", name));
    _entries[key] = {asset, scope ? scope->shared_from_this() : nullptr};
    return asset;
}

std::shared_ptr<const void> AssetCache::TryLoad(
    std::type_index type, std::string_view name, const AssetScope* scope) {
    try {
        return Load(type, name, scope);
    } catch (const std::runtime_error& error) {
        Log().Once(LogKind::Warning, error.what());
        return nullptr;
    }
}

std::string AssetCache::NameOf(const void* asset) const {
    if (!asset) return {};
    for (const auto& [key, entry] : _entries) {
        if (entry.Asset.get() == asset) return key.Name;
    }
    return "(unnamed)";
}

std::vector<std::string> AssetCache::List(std::string_view folder, std::string_view ending) const {
    std::set<std::string> names;
    for (const Path& root : {Paths().ShippedFirst, Paths().Shipped}) {
        if (root.empty()) continue;
        std::error_code error;
        for (std::filesystem::recursive_directory_iterator at(root / folder, error), end; !error && at != end;
             at.increment(error)) {
            if (!at->is_regular_file(error)) continue;
            std::string name = at->path().lexically_relative(root).generic_string();
            if (name.ends_with(ending)) names.insert(std::move(name));
        }
    }
    return {names.begin(), names.end()};
}

void AssetCache::Sweep() {
    // Unused assets are dropped in several rounds: a picture becomes unused only when the templates with it
    // are gone.
    while (
        std::erase_if(_entries, [](const auto& entry) { return entry.second.Asset.use_count() == 1; }) > 0) {
    }
}

bool AssetCache::DropChanged() {
    const bool isChanged = std::ranges::any_of(_filesRead, [](const auto& file) {
        const auto modified = Files().Modified(*ShippedFile(file.first));
        return !modified || *modified != file.second;
    });
    if (!isChanged) return false;
    // All templates and records are dropped, because each may be based on a file that has changed.
    std::erase_if(_entries, [](const auto& entry) {
        const TypeInfo* record = Types().Find(entry.first.Type);
        return entry.first.Type == typeid(Template) || (record && record->Make);
    });
    _filesRead.clear();
    return true;
}

}  // namespace engine
