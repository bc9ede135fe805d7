#pragma once

#include "engine/data/Fields.h"

#include <string>
#include <string_view>

namespace core {

/// Stores small values by key. Numbers, bools and texts are stored directly, records as JSON.
class IDataProvider {
public:
    virtual ~IDataProvider() = default;

    /// The value of a key, or `otherwise` if there is none or it isn't a T.
    template <class T>
    T GetValue(std::string_view key, T otherwise) const {
        T value = otherwise;
        return Read(GetText(key), engine::TypeOfValue<T>(), &value) ? value : otherwise;
    }
    template <class T>
    void SetValue(std::string_view key, const T& value) {
        SetText(key, Write(engine::TypeOfValue<T>(), &value));
    }
    virtual bool HasKey(std::string_view key) const = 0;
    virtual void Delete(std::string_view key) = 0;
    virtual void DeleteAll() = 0;
    virtual void ForceSave() = 0;

protected:
    virtual std::string GetText(std::string_view key) const = 0;  // returns an empty text if there is none
    virtual void SetText(std::string_view key, const std::string& text) = 0;

private:
    static bool Read(const std::string& text, const engine::ValueType& type, void* value);
    static std::string Write(const engine::ValueType& type, const void* value);
};

}  // namespace core
