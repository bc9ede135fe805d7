#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/assets/Pack.h"
#include "services/features/Feature.h"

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

/// A row in the table of a package: a file, and the type that the feature reads from it. A record may have a
/// function `std::string Faults() const`, which says why the record can't be used.
struct PackageEntry {
    std::string_view Name;  // without the ending for records and templates ("banner"), otherwise with it
    // The word for reports when the file is missing or broken; empty: the file may be missing.
    std::string_view Absence;
    std::type_index Type;
    /// Reads the file. Throws if it can't be used.
    std::shared_ptr<const void> (*Load)(std::string_view name, const engine::AssetScope& package);
    /// The name of a template of the game; empty: none. The file must have all parts of that template,
    /// because code fills them.
    std::string_view Model = {};

    template <class T>
    static PackageEntry Needed(std::string_view name, std::string_view absence) {
        return {name, absence, typeid(T), [](std::string_view file, const engine::AssetScope& package) {
                    auto loaded = engine::Assets().Get<T>(file, &package);
                    if constexpr (requires { loaded->Faults(); }) Demand(file, loaded->Faults());
                    return std::static_pointer_cast<const void>(std::move(loaded));
                }};
    }
    /// Throws if the record has a fault.
    static void Demand(std::string_view file, const std::string& fault);
    template <class T>
    static PackageEntry Optional(std::string_view name) {
        return Needed<T>(name, {});
    }
};

struct PackageFault {
    std::string_view Absence;  // the `Absence` of the first needed file that couldn't be read
    std::string Why;
};

/// A downloaded package of a feature. One table says what is read from it:
///
///   const PackageEntry entries[] = {
///       PackageEntry::Needed<engine::Template>("banner", "no_banner"),
///       PackageEntry::Optional<core::TextTable>("texts.xml"),
///   };
///   auto package = FeaturePackage::Open("lantern_road", pack, entries);
///   if (!package) return Report(package.Fault().Absence);
///   engine::Instantiate(*(*package)->Get<engine::Template>("banner"), parent);
///
/// Texts (`core::TextTable`), colors (`ui::ThemeSettings`, one for each theme) and sounds
/// (`ui::SoundEngineSettingsScriptable`) need no further code: every screen that uses `Content` has them.
/// Windows (`ui::UiSceneSettings`) can be opened as long as this object exists.
class FeaturePackage final {
public:
    using Result = engine::Result<std::unique_ptr<FeaturePackage>, PackageFault>;

    /// Whether no package is opened now, because the game has died several times.
    static bool AreLeftOut();
    /// The name distinguishes the package's sounds from those of other packages. Its windows can be opened in
    /// these scenes.
    static Result Open(std::string name,
        std::shared_ptr<const engine::Pack> pack,
        std::span<const PackageEntry> entries,
        std::set<ProjectScenes> scenes = {ProjectScenes::Menu});
    ~FeaturePackage();
    FeaturePackage(const FeaturePackage&) = delete;
    FeaturePackage& operator=(const FeaturePackage&) = delete;

    /// A file of the package; null if there is no such file. It stays valid after the package is gone.
    template <class T>
    std::shared_ptr<const T> Get(std::string_view name) const {
        return std::static_pointer_cast<const T>(Find(typeid(T), name));
    }
    std::shared_ptr<const void> Find(std::type_index type, std::string_view name) const;

    /// Optional entries that can't be used, each with its file and the reason.
    const std::vector<std::string>& LeftOut() const { return _leftOut; }

    /// The package's texts, colors and sounds. Popups get them, and so does the `core::FeatureScope` above
    /// the feature's screens, banners and cards.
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
