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

/// An element of an XML file, with its line.
struct XmlElement {
    std::string Name;
    std::string Text;  // without white space at both ends
    int Line = 0;
    std::vector<XmlAttribute> Attributes;
    std::vector<XmlElement> Children;

    const std::string* Attribute(std::string_view name) const;
    const XmlElement* Child(std::string_view name) const;
};

/// Reads an XML text of at most 2 MB and 200,000 elements, which may be nested 64 deep. A fault names file
/// and line.
Result<XmlElement> ParseXml(std::string_view text, std::string_view file);

/// A fault in a file, with its place: "leave_popup.xml:5: <LeavePopup> no node 'rwo'".
class ContentError : public std::runtime_error {
public:
    ContentError(std::string_view file, int line, std::string_view text);
};

/// Sets an object's fields from an element's attributes and from the elements in it. Throws a `ContentError`
/// for anything unknown or unreadable, and for a field that is set twice.
class XmlFieldReader {
public:
    XmlFieldReader(std::string_view file, const AssetScope* scope) : _file(file), _scope(scope) {}
    virtual ~XmlFieldReader() = default;

    void Read(const XmlElement& element, const std::function<void(Visitor&)>& fields);
    [[noreturn]] void Fail(int line, std::string_view text) const { throw ContentError(_file, line, text); }

protected:
    /// Whether an attribute or element is allowed although it is no field. Templates allow `enabled`.
    virtual bool IsOwn(const XmlElement&, std::string_view) const { return false; }
    /// Called for each reference to a node or component. Templates look for the node at the end, because it
    /// may come later in the file.
    virtual void OnReference(const ReferenceValue& type, void* field, std::string_view path, int line);

private:
    class FieldVisitor;
    void ReadElement(const ValueType& type, void* field, const XmlElement& element);
    void ReadText(const ValueType& type, void* field, std::string_view text, int line);

    std::string _file;
    const AssetScope* _scope;
};

}  // namespace engine
