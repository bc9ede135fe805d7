#pragma once

#include "engine/base/Result.h"
#include "engine/data/Fields.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct XmlAttribute {
    std::string Name;
    std::string Value;
};

/// An element of a parsed file, with the line where it stands.
struct XmlElement {
    std::string Name;
    std::string Text;  // without the white space around it
    int Line = 0;
    std::vector<XmlAttribute> Attributes;
    std::vector<XmlElement> Children;

    const std::string* Attribute(std::string_view name) const;
    const XmlElement* Child(std::string_view name) const;
};

/// At most 2 MB, 64 levels and 200,000 elements. The fault names file and line.
Result<XmlElement> ParseXml(std::string_view text, std::string_view file);

/// What is wrong, and where: "leave_popup.xml:5: <LeavePopup> no node 'rwo'".
class ContentError : public std::runtime_error {
public:
    ContentError(std::string_view file, int line, std::string_view text);
};

/// Sets an object's fields from an element: attributes first, then the elements in it.
/// Anything unknown or unreadable throws a ContentError.
class XmlFieldReader {
public:
    XmlFieldReader(std::string_view file, const AssetScope* scope) : _file(file), _scope(scope) {}
    virtual ~XmlFieldReader() = default;

    void Read(const XmlElement& element, const std::function<void(Visitor&)>& fields);
    [[noreturn]] void Fail(int line, std::string_view text) const { throw ContentError(_file, line, text); }

protected:
    /// Attributes and child elements that aren't fields; the template reader takes `name`, `Node` and the
    /// like.
    virtual bool IsOwn(const XmlElement&, std::string_view) const { return false; }
    /// References can be followed only when the whole tree stands.
    virtual void OnReference(const ReferenceValue& type, void* field, std::string_view path, int line);

private:
    class FieldVisitor;
    void ReadElement(const ValueType& type, void* field, const XmlElement& element);
    void ReadText(const ValueType& type, void* field, std::string_view text, int line);

    std::string _file;
    const AssetScope* _scope;
};

}  // namespace engine
