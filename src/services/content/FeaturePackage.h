#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/assets/Pack.h"
#include "services/features/Feature.h"

#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

namespace ui {
struct SoundEngineSettingsScriptable;
}

namespace services {

/// A line of a package's table: a file in it, and what the feature makes of it. A record with a
/// `std::string Faults() const` says itself why it can't be used.
struct PackageEntry {
    std::string_view Name;     // without the ending: "banner"; of other types than records, with it
    std::string_view Absence;  // what reports call it when it is missing or broken; none: it may be missing
    std::type_index Type;
    /// Throws when it can't be used.
    std::shared_ptr<const void> (*Load)(std::string_view name, const engine::AssetScope& package);
    /// Of templates that code fills: the game's own one. Whatever begins with that has all that code asks
    /// for.
    std::string_view Model = {};

    template <class T>
    static PackageEntry Needed(std::string_view name, std::string_view absence) {
        return {name, absence, typeid(T), [](std::string_view file, const engine::AssetScope& package) {
                    auto loaded = engine::Assets().Get<T>(file, &package);
                    if constexpr (requires { loaded->Faults(); }) Demand(file, loaded->Faults());
                    return std::static_pointer_cast<const void>(std::move(loaded));
                }};
    }
    /// Throws the fault, if there is one.
    static void Demand(std::string_view file, const std::string& fault);
    template <class T>
    static PackageEntry Optional(std::string_view name) {
        return Needed<T>(name, {});
    }
};

struct PackageFault {
    std::string_view Absence;  // of the first entry that is needed and can't be had
    std::string Why;
};

/// What a feature has downloaded, read by one table:
///
///   const PackageEntry entries[] = {
///       PackageEntry::Needed<engine::Template>("banner", "no_banner"),
///       PackageEntry::Optional<core::TextTable>("texts.xml"),
///   };
///   auto package = FeaturePackage::Open("lantern_road", pack, entries);
///   if (!package) return Report(package.Fault().Absence);
///   engine::Instantiate(*(*package)->Get<engine::Template>("banner"), parent);
///
/// Some types serve everything that the feature shows: texts (`core::TextTable`), colors
/// (`ui::ThemeSettings`, one for each theme) and sounds (`ui::SoundEngineSettingsScriptable`) wherever
/// `Content` is put to use, windows
/// (`ui::UiSceneSettings`) as long as this object lives.
class FeaturePackage final {
public:
    using Result = engine::Result<std::unique_ptr<FeaturePackage>, PackageFault>;

    /// The name tells its sounds from those of other packages. The windows come into these scenes.
    static Result Open(std::string name,
        std::shared_ptr<const engine::Pack> pack,
        std::span<const PackageEntry> entries,
        std::set<ProjectScenes> scenes = {ProjectScenes::Menu});
    ~FeaturePackage();
    FeaturePackage(const FeaturePackage&) = delete;
    FeaturePackage& operator=(const FeaturePackage&) = delete;

    /// None when the package doesn't have it. What was taken stays usable when the package goes.
    template <class T>
    std::shared_ptr<const T> Get(std::string_view name) const {
        return std::static_pointer_cast<const T>(Find(typeid(T), name));
    }
    std::shared_ptr<const void> Find(std::type_index type, std::string_view name) const;

    /// Why entries aren't used that may be missing, each with its file.
    const std::vector<std::string>& LeftOut() const { return _leftOut; }

    /// For popups, and for the `core::FeatureScope` above the feature's screens, banners and cards.
    const std::shared_ptr<const core::FeatureContent>& Content() const { return _content; }

private:
    struct Loaded {
        std::string Name;
        std::type_index Type;
        std::shared_ptr<const void> Asset;
    };

    FeaturePackage(std::string name, std::shared_ptr<const engine::Pack> pack)
        : _name(std::move(name)), _pack(std::move(pack)) {}
    template <class T>
    std::vector<std::shared_ptr<const T>> All() const;
    void PutToUse(const std::set<ProjectScenes>& scenes);

    std::string _name;
    std::shared_ptr<const engine::Pack> _pack;
    std::vector<Loaded> _loaded;
    std::vector<std::string> _leftOut;
    std::vector<std::shared_ptr<const ui::SoundEngineSettingsScriptable>> _sounds;
    std::shared_ptr<const core::FeatureContent> _content;
    Feature _game;
};

}  // namespace services
