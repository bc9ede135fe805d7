#pragma once

#include "engine/base/Result.h"
#include "engine/data/Fields.h"
#include "engine/data/Files.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

namespace engine {

/// The files of a downloaded package. An asset is first looked for there, and then among the game's own
/// files.
class AssetScope : public std::enable_shared_from_this<AssetScope> {
public:
    virtual ~AssetScope() = default;
    virtual bool Contains(std::string_view file) const = 0;
    virtual Result<std::string> Read(std::string_view file) const = 0;
    /// The size of a PNG or PVR picture, if it's known without reading the file.
    virtual std::optional<Vec2> SizeOfPicture(std::string_view) const { return {}; }
};

class AssetError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A request to a loader. "ui/hearts.png#full" asks for the part "full" of the asset "ui/hearts.png".
struct AssetRequest {
    std::string Name;
    std::string Part;
    const AssetScope* Scope = nullptr;

    std::string Read(std::string_view ending = {}) const;  // the bytes of the file; throws `AssetError`
    bool Exists(std::string_view ending = {}) const;
};

/// Shared assets by name: templates, records, pictures, fonts, sounds. An asset stays in memory until nobody
/// uses it and `Sweep` is called.
class AssetCache {
public:
    /// Loads an asset, or returns the loaded one. Throws a `std::runtime_error` with file and line if it is
    /// missing or faulty.
    template <class T>
    std::shared_ptr<const T> Get(std::string_view name, const AssetScope* scope = nullptr) {
        return std::static_pointer_cast<const T>(Load(typeid(T), name, scope));
    }
    /// Loads an asset, but returns none if it is missing or faulty, and logs that once.
    template <class T>
    std::shared_ptr<const T> Find(std::string_view name, const AssetScope* scope = nullptr) {
        return std::static_pointer_cast<const T>(TryLoad(typeid(T), name, scope));
    }
    /// A copy of a record, which the caller may change.
    template <class T>
    T Copy(std::string_view name, const AssetScope* scope = nullptr) {
        return *Get<T>(name, scope);
    }
    /// Adds the function that loads assets of a type. Registered records need none.
    template <class T>
    void AddLoader(std::function<std::shared_ptr<const T>(const AssetRequest&)> loader) {
        _loaders[typeid(T)] = std::move(loader);
    }

    bool Exists(std::string_view file) const;
    Result<std::string> Read(std::string_view file, const AssetScope* scope = nullptr) const;
    std::string NameOf(const void* asset) const;
    /// The sorted names of all shipped files below a folder. Each name begins with the folder.
    std::vector<std::string> List(std::string_view folder, std::string_view ending = {}) const;

    /// Drops all assets that nobody uses. Called when the scene changes.
    void Sweep();
    /// Drops all templates and records if any file has changed since it was read. Returns whether one has.
    bool DropChanged();

private:
    using Loader = std::function<std::shared_ptr<const void>(const AssetRequest&)>;
    struct Key {
        std::type_index Type;
        std::string Name;
        const AssetScope* Scope;
        auto operator<=>(const Key&) const = default;
    };
    struct Entry {
        std::shared_ptr<const void> Asset;
        // The package for which the asset was loaded, if any. It is kept alive, because its address is part
        // of the asset's key.
        std::shared_ptr<const AssetScope> Scope;
    };
    std::shared_ptr<const void> Load(std::type_index type, std::string_view name, const AssetScope* scope);
    std::shared_ptr<const void> TryLoad(std::type_index type, std::string_view name, const AssetScope* scope);

    std::map<std::type_index, Loader> _loaders;
    std::map<Key, Entry> _entries;
    std::vector<Key> _loading;  // the assets that are being loaded now; each is needed by the one before it
    mutable std::map<std::string, Date, std::less<>> _filesRead;
};

AssetCache& Assets();
/// Makes asset files usable in templates and scenes. Called once at the start.
void StartAssets();

/// An asset that is loaded at its first use.
template <class T>
class Lazy {
public:
    Lazy() = default;
    explicit Lazy(std::string name, const AssetScope* scope = nullptr)
        : _name(std::move(name)), _scope(scope ? scope->shared_from_this() : nullptr) {}
    Lazy(std::shared_ptr<const T> asset) : _asset(std::move(asset)) {}  // an asset that is already loaded
    const std::string& Name() const { return _name; }
    explicit operator bool() const { return _asset || !_name.empty(); }
    std::shared_ptr<const T> Get() const {
        if (!_asset && !_name.empty()) _asset = Assets().Get<T>(_name, _scope.get());
        return _asset;
    }

private:
    std::string _name;
    std::shared_ptr<const AssetScope> _scope;
    mutable std::shared_ptr<const T> _asset;
};

// ---- Assets as fields --------------------------------------------------------------------------------

template <class T>
class AssetHandleValue final : public AssetValue {
public:
    using Handle = std::shared_ptr<const T>;
    constexpr AssetHandleValue() : AssetValue(ValueKind::Asset) {}
    void Copy(void* to, const void* from) const override { Of(to) = *static_cast<const Handle*>(from); }
    void Load(void* field, std::string_view name, const AssetScope* scope) const override {
        Of(field) = Assets().Get<T>(name, scope);
    }
    void Check(std::string_view name) const override { (void)Assets().Get<T>(name); }
    void Clear(void* field) const override { Of(field) = nullptr; }
    std::string Name(const void* field) const override {
        return Assets().NameOf(static_cast<const Handle*>(field)->get());
    }

private:
    static Handle& Of(void* field) { return *static_cast<Handle*>(field); }
};
template <class T>
struct ValueTypeOf<std::shared_ptr<const T>> {
    static const ValueType& Get() { return OnlyOne<AssetHandleValue<T>>(); }
};

template <class T>
class LazyAssetValue final : public AssetValue {
public:
    constexpr LazyAssetValue() : AssetValue(ValueKind::Asset) {}
    void Copy(void* to, const void* from) const override { Of(to) = *static_cast<const Lazy<T>*>(from); }
    void Load(void* field, std::string_view name, const AssetScope* scope) const override {
        Of(field) = Lazy<T>(std::string(name), scope);
    }
    void Check(std::string_view name) const override { (void)Assets().Get<T>(name); }
    void Clear(void* field) const override { Of(field) = {}; }
    std::string Name(const void* field) const override { return static_cast<const Lazy<T>*>(field)->Name(); }

private:
    static Lazy<T>& Of(void* field) { return *static_cast<Lazy<T>*>(field); }
};
template <class T>
struct ValueTypeOf<Lazy<T>> {
    static const ValueType& Get() { return OnlyOne<LazyAssetValue<T>>(); }
};

}  // namespace engine
