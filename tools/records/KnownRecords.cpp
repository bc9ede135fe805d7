#include "tools/records/KnownRecords.h"

#include "core/localization/LocalizationData.h"
#include "core/serializer/StoredValues.h"
#include "engine/base/EnumNames.h"
#include "gameplay/records/GameSaveData.h"
#include "gameplay/records/ProfileRecords.h"
#include "services/rateus/RateUsData.h"

#include <tuple>
#include <utility>
#include <vector>

namespace tools {

namespace {

/// The compiler spells a member's name when it names the function that was made for it.
template <auto Member>
std::string NameOfMember() {
    const std::string_view function =
        __PRETTY_FUNCTION__;  // … [with auto Member = &gameplay::LevelData::Arrows; …
    const std::string_view name =
        function.substr(0, function.find_first_of(";]", function.find("Member = ")));
    return std::string(name.substr(name.rfind(':') + 1));
}

template <class E>
std::string_view NameOfValue(std::int64_t value) {
    return engine::NameOf(static_cast<E>(value));
}

template <class V>
struct InnerRecord {};
template <class V>
requires requires {
    typename V::value_type;
}
struct InnerRecord<V> : InnerRecord<typename V::value_type> {};
template <class K, class V>
struct InnerRecord<std::pair<K, V>> : InnerRecord<V> {};
template <class T>
struct InnerRecord<std::unique_ptr<T>> : InnerRecord<T> {};
template <core::StoredRecord T>
struct InnerRecord<T> {
    using Type = T;
};

template <class T>
void AddClass(RecordNames& names) {
    static constexpr auto& form = core::StoredForm<T>;
    RecordNames::Class& added = names.Classes[form.Ids.Class];
    if (!added.Name.empty()) return;
    added.Name = core::ShortName(typeid(T));
    const auto addField = [&]<std::size_t I>() {
        static constexpr auto& field = std::get<I>(form.Fields);
        using V = std::remove_cvref_t<decltype(std::declval<T>().*field.Member)>;
        RecordNames::Field named{NameOfMember<field.Member>()};
        if constexpr (engine::HasNames<V>) named.ValueName = &NameOfValue<V>;
        names.Classes[form.Ids.Class].Fields[field.Index] = named;
        if constexpr (requires { typename InnerRecord<V>::Type; })
            AddClass<typename InnerRecord<V>::Type>(names);
    };
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        (addField.template operator()<I>(), ...);
    }
    (std::make_index_sequence<std::tuple_size_v<decltype(form.Fields)>>());
}

template <class T>
RecordNames Known() {
    RecordNames names{
        core::ShortName(typeid(T)), {core::ContainerHead<T>.data(), core::ContainerHead<T>.size()}, {}};
    AddClass<T>(names);
    return names;
}

/// How many of the container's fields the record has too, less those that it doesn't have.
int Likeness(const core::RecordReader& container, const RecordNames& names) {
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

}  // namespace

std::span<const RecordNames> KnownRecords() {
    static const std::vector<RecordNames> known{
        Known<core::LocalizationData>(),
        Known<gameplay::ArrowData>(),
        Known<gameplay::DevProfileData>(),
        Known<gameplay::GameProfileData>(),
        Known<gameplay::GameSaveData>(),
        Known<gameplay::GameTimeData>(),
        Known<gameplay::LevelData>(),
        Known<gameplay::SystemProfileData>(),
        Known<gameplay::UserProfileData>(),
        Known<services::RateUsData>(),
    };
    return known;
}

const RecordNames* FindNames(const core::RecordReader& container) {
    const RecordNames* best = nullptr;
    int bestLikeness = 0;
    for (const RecordNames& names : KnownRecords()) {
        const int likeness = Likeness(container, names);
        if (likeness <= bestLikeness) continue;
        best = &names;
        bestLikeness = likeness;
    }
    return best;
}

}  // namespace tools
