#pragma once

#include "engine/base/Event.h"
#include "engine/data/Fields.h"

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace platform {

/// Thrown if remote values are requested before they have arrived.
class QuellInitializationException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

/// Values that the makers can change without a new version of the game, found by their keys. The service is
/// initialised when the first configuration arrives. Earlier requests throw QuellInitializationException.
class IConfigController {
public:
    virtual ~IConfigController() = default;

    /// The remote value of a key. T is a number, a bool, a text, a list or a record. A value of another type
    /// is reported and counts as missing.
    template <class T>
    std::optional<T> TryGetValue(std::string_view key) const {
        T value{};
        return Read(key, engine::TypeOfValue<T>(), &value, Missing::Zero) ? std::optional(value)
                                                                          : std::nullopt;
    }
    template <class T>
    T GetConfigValue(std::string_view key, T otherwise) const {
        return TryGetValue<T>(key).value_or(std::move(otherwise));
    }
    /// The record `defaults`, with the remote members in place of its own ones. Lists contain the items of
    /// both.
    template <engine::HasFields T>
    std::optional<T> TryGetMergedValue(std::string_view key, T defaults) const {
        return Read(key, engine::TypeOfValue<T>(), &defaults, Missing::Kept) ? std::optional(defaults)
                                                                             : std::nullopt;
    }

    virtual bool IsConfigLoaded() const = 0;
    virtual const std::string& GetParamDictionaryJson() const = 0;  // the configuration as it was received

    engine::Event<> ConfigUpdated;  // also raised for each later configuration

protected:
    enum class Missing { Zero, Kept };
    virtual bool Read(
        std::string_view key, const engine::ValueType& type, void* value, Missing members) const = 0;
};

}  // namespace platform
