#include "engine/data/XmlReader.h"

#include "engine/base/DidYouMean.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/base/Utf8.h"
#include "engine/data/Keys.h"
#include "engine/data/ValueText.h"

#include <pugixml.hpp>

#include <algorithm>
#include <optional>
#include <set>

namespace engine {

namespace {

constexpr std::size_t MaxFileSize = 2 << 20;
constexpr int MaxDepth = 64;
constexpr int MaxElements = 200'000;
constexpr std::size_t MaxItems = 10'000;

// Finds the line number of a character in the text.
class LineCounter {
public:
    explicit LineCounter(std::string_view text) {
        for (std::size_t i = 0; i < text.size(); ++i) {
            if (text[i] == '\n') _ends.push_back(static_cast<std::ptrdiff_t>(i));
        }
    }
    int LineAt(std::ptrdiff_t offset) const {
        return static_cast<int>(std::ranges::lower_bound(_ends, offset) - _ends.begin()) + 1;
    }

private:
    std::vector<std::ptrdiff_t> _ends;
};

bool Copy(const pugi::xml_node& from, XmlElement& to, const LineCounter& lines, int depth, int& left) {
    if (depth > MaxDepth || --left < 0) return false;
    to.Name = from.name();
    to.Line = lines.LineAt(from.offset_debug());
    for (const auto& attribute : from.attributes())
        to.Attributes.push_back({attribute.name(), attribute.value()});
    std::string text;
    for (const auto& child : from.children()) {
        if (child.type() == pugi::node_element) {
            if (!Copy(child, to.Children.emplace_back(), lines, depth + 1, left)) return false;
        } else if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata) {
            text += child.value();
        }
    }
    to.Text = Trim(text);
    return true;
}

/// The place of the tag's `>`. A value in quotes may contain that sign, too.
std::size_t EndOf(std::string_view tag) {
    char quote = 0;
    for (std::size_t i = 0; i < tag.size(); ++i) {
        if (quote != 0) {
            if (tag[i] == quote) quote = 0;
        } else if (tag[i] == '"' || tag[i] == '\'') {
            quote = tag[i];
        } else if (tag[i] == '>') {
            return i;
        }
    }
    return tag.size();
}

struct OpenElement {
    std::string_view Name;
    std::size_t At = 0;
};
/// The innermost element that is still open at the end of the text.
OpenElement FindOpen(std::string_view text) {
    std::vector<OpenElement> open;
    for (std::size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        const std::string_view tag = text.substr(at);
        if (tag.starts_with("<!--")) at = std::min(text.find("-->", at), text.size() - 1);
        if (tag.starts_with("<!") || tag.starts_with("<?")) continue;
        if (tag.starts_with("</")) {
            const bool isOdd = tag.find('>') == tag.npos;  // true if the file ends inside this tag
            if (isOdd || open.empty()) break;
            open.pop_back();
            continue;
        }
        const std::size_t end = EndOf(tag);
        if (tag[end - 1] != '/') open.push_back({tag.substr(1, tag.find_first_of(" \t\r\n/>") - 1), at});
        at += end;
    }
    return open.empty() ? OpenElement{} : open.back();
}

/// Remembers a name that a file mentions, such as a text's key or a sprite. The content check then looks
/// whether that thing exists.
void NoteName(const ValueType& type, std::string_view text, const std::string& file, int line) {
    const bool isKey = type.Kind == ValueKind::Text && &type != &TypeOfValue<std::string>();
    if ((!isKey && type.Kind != ValueKind::Asset) || text.empty()) return;
    if (Singletons::Exist() && Singletons::Current().Has<KeysRead>())
        Singleton<KeysRead>().All.push_back({type, file, line, std::string(text)});
}

}  // namespace

const std::string* XmlElement::Attribute(std::string_view name) const {
    const auto at = std::ranges::find_if(Attributes, [&](auto& a) { return a.Name == name; });
    return at == Attributes.end() ? nullptr : &at->Value;
}

const XmlElement* XmlElement::Child(std::string_view name) const {
    const auto at = std::ranges::find_if(Children, [&](auto& c) { return c.Name == name; });
    return at == Children.end() ? nullptr : &*at;
}

ContentError::ContentError(std::string_view file, int line, std::string_view text)
    : std::runtime_error(Format("{0}:{1}: {2}", file, line, text)) {}

Result<XmlElement> ParseXml(std::string_view text, std::string_view file) {
    if (text.size() > MaxFileSize) return Fail(Format("{0}: larger than 2 MB", file));
    if (const auto fault = FaultOfEncoding(text); !fault.empty())
        return Fail(Format("{0}:1: {1}", file, fault));
    pugi::xml_document document;
    const LineCounter lines(text);
    const auto parsed = document.load_buffer(
        text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single, pugi::encoding_utf8);
    if (parsed.status == pugi::status_end_element_mismatch) {
        // If an element isn't closed, the parser stops one character before the end of the text.
        const auto stop = static_cast<std::size_t>(parsed.offset);
        const auto [name, at] = FindOpen(stop + 1 < text.size() ? text.substr(0, stop) : text);
        const int line = lines.LineAt(static_cast<std::ptrdiff_t>(at));
        if (!name.empty()) return Fail(Format("{0}:{1}: <{2}> isn't closed", file, line, name));
    }
    if (!parsed) return Fail(Format("{0}:{1}: {2}", file, lines.LineAt(parsed.offset), parsed.description()));
    const pugi::xml_node first = document.document_element();
    if (const auto more = first.next_sibling())
        return Fail(Format("{0}:{1}: <{2}> stands after the end of <{3}>",
            file,
            lines.LineAt(more.offset_debug()),
            more.name(),
            first.name()));
    XmlElement root;
    int left = MaxElements;
    if (!Copy(first, root, lines, 0, left)) {
        return Fail(Format("{0}: nested too deeply or too many elements", file));
    }
    return root;
}

// Sets each field of an object from the attribute or element of its name, and remembers which were used.
class XmlFieldReader::FieldVisitor final : public Visitor {
public:
    FieldVisitor(XmlFieldReader& reader, const XmlElement& element) : _reader(reader), _element(element) {}

    void OnField(std::string_view name, const ValueType& type, void* field) override {
        for (const XmlAttribute& attribute : _element.Attributes) {
            if (attribute.Name != name) continue;
            Use(name, _element.Line);
            _reader.ReadText(type, field, attribute.Value, _element.Line);
        }
        for (const XmlElement& child : _element.Children) {
            if (child.Name != name) continue;
            Use(name, child.Line);
            _reader.ReadElement(type, field, child);
        }
    }
    /// The first attribute or element whose name is no field. None if all are fields.
    struct Stranger {
        std::string Name;
        int Line;
    };
    std::optional<Stranger> FindStranger() const {
        const auto isStranger = [this](const std::string& name) {
            return !_used.contains(name) && !_reader.IsOwn(_element, name);
        };
        for (const auto& attribute : _element.Attributes) {
            if (isStranger(attribute.Name)) return Stranger{attribute.Name, _element.Line};
        }
        for (const auto& child : _element.Children) {
            if (isStranger(child.Name)) return Stranger{child.Name, child.Line};
        }
        return std::nullopt;
    }

private:
    /// Marks a field as set. That may happen only once: setting a list again would move its items in memory,
    /// but references are written into them later.
    void Use(std::string_view name, int line) {
        if (!_used.insert(name).second)
            _reader.Fail(line, Format("<{0}> has '{1}' twice", _element.Name, name));
    }
    XmlFieldReader& _reader;
    const XmlElement& _element;
    std::set<std::string_view> _used;
};

namespace {

class NameVisitor final : public Visitor {
public:
    std::vector<std::string> Names;
    void OnField(std::string_view name, const ValueType&, void*) override { Names.emplace_back(name); }
};

}  // namespace

void XmlFieldReader::Read(const XmlElement& element, const std::function<void(Visitor&)>& fields) {
    FieldVisitor visitor(*this, element);
    fields(visitor);
    const auto stranger = visitor.FindStranger();
    if (!stranger) return;
    NameVisitor known;
    fields(known);
    Fail(stranger->Line,
        Format("<{0}> has no field '{1}'{2}",
            element.Name,
            stranger->Name,
            DidYouMean(stranger->Name, known.Names)));
}

void XmlFieldReader::OnReference(const ReferenceValue&, void*, std::string_view, int line) {
    Fail(line, "references stand only in templates");
}

void XmlFieldReader::ReadText(const ValueType& type, void* field, std::string_view text, int line) {
    switch (type.Kind) {
    case ValueKind::Reference:
        OnReference(type.As<ReferenceValue>(), field, text, line);
        return;
    case ValueKind::Asset:
        if (text.empty()) {
            type.As<AssetValue>().Clear(field);
            return;
        }
        try {
            type.As<AssetValue>().Load(field, text, _scope);
        } catch (const std::exception& error) {
            Fail(line, error.what());
        }
        NoteName(type, text, _file, line);
        return;
    case ValueKind::Optional:
        ReadText(type.As<OptionalValue>().Item(), type.As<OptionalValue>().Make(field), text, line);
        return;
    case ValueKind::List: {
        const auto& list = type.As<ListValue>();
        const bool isWithoutCommas =
            list.Item().Kind == ValueKind::Whole || list.Item().Kind == ValueKind::Asset;
        if (isWithoutCommas && text.find(',') != text.npos)
            Fail(line, Format("'{0}' needs ';' between its items, not ','", text));
        // All items are added before the first one is read. They must not move in memory after that, because
        // references are written into them later.
        std::vector<std::string_view> parts;
        text = Trim(text);  // only once, because that looks at all blanks at the end
        while (!text.empty()) parts.push_back(Trim(TakeUntil(';', text)));
        if (parts.size() > MaxItems) Fail(line, "more than 10,000 items");
        list.Clear(field);
        for (std::size_t i = 0; i < parts.size(); ++i) list.Append(field);
        for (std::size_t i = 0; i < parts.size(); ++i)
            ReadText(list.Item(), list.At(field, i), parts[i], line);
        return;
    }
    default:
        if (!ValueFromText(type, field, text)) Fail(line, FaultOfText(type, text));
        NoteName(type, text, _file, line);
    }
}

void XmlFieldReader::ReadElement(const ValueType& type, void* field, const XmlElement& element) {
    switch (type.Kind) {
    case ValueKind::Record:
        Read(element, [&](Visitor& visit) { type.As<RecordValue>().Visit(field, visit); });
        return;
    case ValueKind::Optional:
        ReadElement(type.As<OptionalValue>().Item(), type.As<OptionalValue>().Make(field), element);
        return;
    case ValueKind::List:
    case ValueKind::Map: {
        if (element.Children.size() > MaxItems) Fail(element.Line, "more than 10,000 items");
        if (!element.Attributes.empty() || !element.Text.empty())
            Fail(element.Line, Format("<{0}> holds only <item>", element.Name));
        for (const XmlElement& item : element.Children) {
            if (item.Name != "item") Fail(item.Line, Format("<{0}> holds only <item>", element.Name));
        }
        if (type.Kind == ValueKind::List) {
            const auto& list = type.As<ListValue>();
            list.Clear(field);
            for (std::size_t i = 0; i < element.Children.size(); ++i) list.Append(field);
            for (std::size_t i = 0; i < element.Children.size(); ++i) {
                ReadElement(list.Item(), list.At(field, i), element.Children[i]);
            }
            return;
        }
        const auto& map = type.As<MapValue>();
        map.Clear(field);
        std::set<std::string> keys;
        for (XmlElement item : element.Children) {
            const std::string* key = item.Attribute("key");
            if (!key) Fail(item.Line, "<item> without a key");
            if (!keys.insert(*key).second)
                Fail(item.Line, Format("an earlier item has the key '{0}', too", *key));
            void* value = map.At(field, *key);
            std::erase_if(item.Attributes, [](auto& a) { return a.Name == "key"; });
            ReadElement(map.Item(), value, item);
        }
        return;
    }
    default:
        const std::string* value = element.Attribute("value");
        if (!element.Children.empty() || element.Attributes.size() > (value ? 1u : 0u))
            Fail(element.Line, Format("<{0}> holds one value", element.Name));
        ReadText(type, field, value ? *value : element.Text, element.Line);
    }
}

}  // namespace engine
