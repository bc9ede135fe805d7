#include "core/serializer/RecordReader.h"

#include "engine/base/ClassName.h"

namespace core {

namespace {

constexpr int MaxDepth = 64;

}  // namespace

std::size_t StoredType::Width() const {
    switch (Kind()) {
    case StoredKind::Bool:
    case StoredKind::Byte:
        return 1;
    case StoredKind::Short:
    case StoredKind::UShort:
    case StoredKind::TwoBytes:
        return 2;
    case StoredKind::Int:
    case StoredKind::UInt:
    case StoredKind::Float:
        return 4;
    case StoredKind::Long:
    case StoredKind::ULong:
    case StoredKind::EightBytes:
        return 8;
    default:
        return 0;
    }
}

RecordReader::RecordReader(std::string_view container)
    : _bytes(container), _recordsLeft(container.size() + 1000) {
    const auto format = Number<std::uint8_t>();
    if (!_failed && format != 1) {
        _offset = 0;
        Fail("[Serializer] Required version not equal to supported. required " + std::to_string(format));
    }
    _containerId = Number<std::uint16_t>();
    _containerVersion = Number<std::uint16_t>();
    Take(4);  // skips the position of the description, which always follows this head
    const auto descriptionLength = Number<std::uint16_t>();
    Take(8);  // skips the position and length of the content, which aren't needed
    ReadDescription(descriptionLength);
    _rootClass = Number<std::uint8_t>();
}

void RecordReader::ReadDescription(std::size_t length) {
    const std::size_t end = _offset + length;
    while (!_failed && _offset < end) {
        const std::size_t entry = _offset;
        const auto classId = Number<std::uint8_t>();
        const int fields = Number<std::uint8_t>();
        for (int i = 0; i < fields && !_failed; ++i) {
            Take(1);  // skips the index of the field
            // Each record of the class steps over these types again, so they must not be many.
            for (int types = 1, all = 1; types > 0; --types, ++all) {
                if (all > MaxDepth) return Fail("collections lie too deep in each other");
                const char* type = Take(1);
                if (!type) return;
                types += StoredType(type).InnerTypes();
            }
        }
        if (classId < _classes.size() && _classes[classId] == 0) {
            // If a class is described twice, the first entry counts.
            _classes[classId] = static_cast<std::uint32_t>(entry);
        }
    }
}

StoredFields RecordReader::FieldsOf(std::uint8_t classId) const {
    const std::size_t entry = classId < _classes.size() ? _classes[classId] : 0;
    if (entry == 0 || _failed) return {};
    return {_bytes.data() + entry + 2, static_cast<std::uint8_t>(_bytes[entry + 1])};
}

StoredFields RecordReader::EnterRoot(std::uint8_t classId, const std::type_info& type) {
    if (!_failed && _rootClass != classId) {
        --_offset;
        Fail(engine::ShortName(type) + "GeneratedContainer. DeserializeContent. wrong marker. has: " +
             std::to_string(_rootClass) + ", wait: " + std::to_string(classId));
    }
    return Enter(classId, &type);
}

StoredFields RecordReader::Enter(std::uint8_t classId, const std::type_info* type) {
    ++_depth;
    if (_failed) return {};
    if (_depth > MaxDepth) {
        Fail("records lie too deep in each other");
        return {};
    }
    if (_recordsLeft-- == 0) {
        Fail("more records than the data can hold");
        return {};
    }
    if (classId >= _classes.size() || _classes[classId] == 0) {
        Fail(type ? "[Serializer] Can't find deserialization description for type '" +
                        engine::ShortName(*type) + "'"
                  : "QuellSerializer.SkipCustomTypeItem Try skip unknown type with id: '" +
                        std::to_string(classId) + "'");
        return {};
    }
    return FieldsOf(classId);
}

std::string_view RecordReader::Text() {
    const std::size_t length = Number<std::uint16_t>();
    const char* text = Take(length);
    return text ? std::string_view(text, length) : std::string_view();
}

std::size_t RecordReader::Count(std::size_t elementWidth) {
    const std::size_t count = Number<std::uint16_t>();
    if (count * elementWidth <= Left()) return count;
    Fail("the data ends too early");
    return 0;
}

void RecordReader::Skip(StoredType type) {
    if (type.IsRecord()) {
        for (StoredFields fields = Enter(type.Id()); !fields.IsEmpty() && !_failed; fields.Advance()) {
            Skip(fields.Type());
        }
        return Leave();
    }
    if (const std::size_t width = type.Width()) {
        Take(width);
    } else if (type.Kind() == StoredKind::String) {
        Text();
    } else if (const int parts = type.InnerTypes()) {
        if (++_depth > MaxDepth) Fail("collections lie too deep in each other");
        const std::size_t width = parts == 1 ? type.Element().Width() : 0;
        const std::size_t count = Count(width);
        if (width != 0) Take(count * width);
        for (std::size_t i = 0; i < count && width == 0 && !_failed; ++i) {
            Skip(type.Element());
            if (parts == 2) Skip(type.MappedValue());
        }
        --_depth;
    } else {
        Fail("unknown kind of value " + std::to_string(type.Id()));
    }
}

void RecordReader::Fail(std::string reason) {
    if (_failed) return;
    _failed = true;
    _fault = {_offset, std::move(reason)};
    _bytes = _bytes.substr(0, _offset);
}

}  // namespace core
