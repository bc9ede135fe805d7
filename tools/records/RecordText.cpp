#include "tools/records/RecordText.h"

#include "core/serializer/RecordNames.h"
#include "engine/base/Date.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace tools {

namespace {

using core::RecordReader;
using core::StoredKind;
using core::StoredType;

/// How well one of the game's records fits the stored data: the number of fields that both have, minus the
/// number of stored fields that the record doesn't have.
int Likeness(const core::RecordReader& container, const core::RecordNames& names) {
    const core::RecordReader known(names.Head);
    if (known.ContainerId() != container.ContainerId() || known.RootClass() != container.RootClass())
        return 0;
    int likeness = 0;
    for (const auto& [classId, unused] : names.Classes) {
        for (auto stored = container.FieldsOf(classId); !stored.IsEmpty(); stored.Advance()) {
            auto own = known.FieldsOf(classId);
            while (!own.IsEmpty() && (own.Index() != stored.Index() || own.Type() != stored.Type()))
                own.Advance();
            likeness += own.IsEmpty() ? -1 : 1;
        }
    }
    return likeness;
}

/// Finds the game's record that fits the stored data best, because different modules use the same small
/// numbers for their records. None if each one differs in most fields: a wrong name is worse than no name.
std::optional<core::RecordNames> FindNames(const core::RecordReader& container) {
    std::optional<core::RecordNames> best;
    int bestLikeness = 0;
    for (core::RecordNames& names : core::KnownRecords().All()) {
        const int likeness = Likeness(container, names);
        // Of two that fit equally well, the one with fewer fields that the data lacks is meant.
        const bool isCloser = best && likeness == bestLikeness && names.Head.size() < best->Head.size();
        if (likeness <= bestLikeness && !isCloser) continue;
        best = std::move(names);
        bestLikeness = likeness;
    }
    return best;
}

/// The date and time that a field means, as " (2026-08-14 07:24:00)". Empty if the field's name isn't that of
/// a time. The value is in seconds since 1970.
std::string MomentOf(std::string_view field, const std::string& value) {
    constexpr std::string_view words[] = {
        "Time", "Date", "UpdatedAt", "ClaimedAt", "Received", "timestamp", "obtained_at"};
    // A number counts as a date and time only if it means one in the years 2001 to 2096.
    constexpr std::int64_t first = 1'000'000'000, last = 4'000'000'000;
    std::int64_t seconds = 0;
    // The version of an event's package: a date and time on the real server, but a checksum on the local one.
    const bool isVersion = field == "UpdatedAtUnix";
    const bool isMoment = !isVersion && std::ranges::any_of(words, [field](std::string_view word) {
        return field.find(word) != field.npos;
    });
    if (!isMoment || !engine::ParseWhole(value, seconds) || seconds < first || seconds > last) return {};
    return " (" + engine::Date::FromUnix(seconds).Format("yyyy-MM-dd HH:mm:ss") + ")";
}

std::string Quoted(std::string_view text) {
    std::string quoted = "\"";
    for (const char c : text) {
        if (c == '"' || c == '\\') quoted += '\\';
        const auto code = static_cast<unsigned char>(c);
        quoted += code < 32 ? engine::Format("\\x{0:X2}", code) : std::string(1, c);
    }
    return quoted + '"';
}

class Printer {
public:
    Printer(RecordReader& in, std::optional<core::RecordNames> names) : _in(in), _names(std::move(names)) {}

    std::string Text;

    void Fields(std::uint8_t classId, const std::string& margin) {
        for (auto fields = _in.Enter(classId); !fields.IsEmpty() && !_in.Failed(); fields.Advance()) {
            const core::RecordNames::Field* known = FindField(classId, fields.Index());
            Text += margin + (known ? known->Name : "field " + std::to_string(fields.Index())) + ": ";
            if (!known) Text += KindName(fields.Type()) + ' ';
            Value(fields.Type(), margin + "  ", known);
        }
        _in.Leave();
    }

    std::string KindName(StoredType type) const {
        if (type.IsRecord()) return ClassName(type.Id());
        const std::string name(engine::NameOf(type.Kind()));
        switch (type.Kind()) {
        case StoredKind::Array:
        case StoredKind::List:
            return name + " of " + KindName(type.Element());
        case StoredKind::Dictionary:
            return name + " of " + KindName(type.Element()) + " to " + KindName(type.MappedValue());
        default:
            return name;
        }
    }

    std::string ClassName(std::uint8_t classId) const {
        const auto* known = FindClass(classId);
        return known ? known->Name : "class " + std::to_string(classId);
    }

private:
    const core::RecordNames::Class* FindClass(std::uint8_t classId) const {
        if (!_names) return nullptr;
        const auto at = _names->Classes.find(classId);
        return at == _names->Classes.end() ? nullptr : &at->second;
    }
    const core::RecordNames::Field* FindField(std::uint8_t classId, std::uint8_t index) const {
        const auto* inClass = FindClass(classId);
        if (!inClass) return nullptr;
        const auto at = inClass->Fields.find(index);
        return at == inClass->Fields.end() ? nullptr : &at->second;
    }

    /// Writes the value of a record's field and ends its line.
    void Value(StoredType type, const std::string& margin, const core::RecordNames::Field* field = nullptr) {
        if (type.IsRecord()) {
            Text.back() = '\n';  // replaces the last space, because the record's fields begin on a new line
            Fields(type.Id(), margin);
        } else if (type.Kind() == StoredKind::Array || type.Kind() == StoredKind::List) {
            List(type.Element(), margin);
        } else if (type.Kind() == StoredKind::Dictionary) {
            Dictionary(type, margin);
        } else {
            const std::string value = Plain(type);
            Text += value;
            const std::string_view name =
                field && field->ValueName ? field->ValueName(std::atoll(value.c_str())) : std::string_view();
            if (!name.empty()) Text += " (" + std::string(name) + ')';
            Text += (field ? MomentOf(field->Name, value) : "") + '\n';
        }
    }

    void List(StoredType element, const std::string& margin) {
        const std::size_t count = _in.Count(element.Width());
        Text += '[' + std::to_string(count) + ']';
        const bool inOneLine = element.Width() != 0;
        for (std::size_t i = 0; i < count && !_in.Failed(); ++i) {
            if (inOneLine) {
                Text += ' ' + Plain(element);
            } else {
                Text += (i == 0 ? "\n" : "") + margin + std::to_string(i) + ": ";
                Value(element, margin + "  ");
            }
        }
        if (inOneLine || count == 0) Text += '\n';
    }

    void Dictionary(StoredType type, const std::string& margin) {
        const std::size_t count = _in.Count(0);
        Text += '[' + std::to_string(count) + "]\n";
        for (std::size_t i = 0; i < count && !_in.Failed(); ++i) {
            Text += margin;
            if (type.Element().Width() != 0 || type.Element().Kind() == StoredKind::String) {
                Text += Plain(type.Element()) + ": ";
            } else {
                Value(type.Element(), margin + "  ");
                Text += margin + "to: ";
            }
            Value(type.MappedValue(), margin + "  ");
        }
    }

    std::string Plain(StoredType type) {
        switch (type.Kind()) {
        case StoredKind::Bool:
            return _in.Number<bool>() ? "true" : "false";
        case StoredKind::Byte:
            return std::to_string(_in.Number<std::uint8_t>());
        case StoredKind::Short:
            return std::to_string(_in.Number<std::int16_t>());
        case StoredKind::TwoBytes:
        case StoredKind::UShort:
            return std::to_string(_in.Number<std::uint16_t>());
        case StoredKind::Int:
            return std::to_string(_in.Number<std::int32_t>());
        case StoredKind::UInt:
            return std::to_string(_in.Number<std::uint32_t>());
        case StoredKind::Long:
            return std::to_string(_in.Number<std::int64_t>());
        case StoredKind::EightBytes:
        case StoredKind::ULong:
            return std::to_string(_in.Number<std::uint64_t>());
        case StoredKind::Float:
            return engine::ToText(_in.Number<float>());
        case StoredKind::String:
            return Quoted(_in.Text());
        default:
            _in.Skip(type);
            return {};  // the record can't be read on, because there is no such kind of value
        }
    }

    RecordReader& _in;
    std::optional<core::RecordNames> _names;
};

}  // namespace

engine::Result<std::string, core::RecordFault> RecordText(std::string_view container) {
    RecordReader in(container);
    Printer printer(in, FindNames(in));
    printer.Text = engine::Format("{0}, container {1}, version {2}, {3} bytes\n",
        printer.ClassName(in.RootClass()),
        in.ContainerId(),
        in.ContainerVersion(),
        container.size());
    printer.Fields(in.RootClass(), "  ");
    if (in.Failed()) return in.Fault();
    if (in.Left() > 0)
        printer.Text += engine::Format("{0} more bytes follow, which nobody reads\n", in.Left());
    return std::move(printer.Text);
}

}  // namespace tools
