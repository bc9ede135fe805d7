#include "core/serializer/Records.h"

#include "core/data/Outside.h"
#include "engine/base/Singletons.h"
#include "engine/run/Posted.h"
#include "tests/core/serializer/Hex.h"

#include <gtest/gtest.h>

#include <array>
#include <chrono>
#include <map>
#include <memory>
#include <optional>
#include <random>

namespace {

struct Entry {
    std::string Key;
    std::string Value;
    bool operator==(const Entry&) const = default;
};
struct WordsByKey {
    std::vector<Entry> Entries;
};
struct Counter {
    std::uint32_t Count = 0;
};

enum class Mood : std::uint8_t { Calm, Merry };
constexpr auto Names(Mood) {
    return std::array{engine::Named{Mood::Calm, "calm"}, engine::Named{Mood::Merry, "merry"}};
}
enum class Clothes : std::uint16_t { None = 0, Hat = 1, Scarf = 2 };
constexpr auto Names(Clothes) {
    return std::array{engine::Named{Clothes::Hat, "hat"}, engine::Named{Clothes::Scarf, "scarf"}};
}
constexpr bool AreFlags(Clothes) {
    return true;
}

struct Player {
    std::string Name = "nobody";
    core::StoredEnum<Mood> Feeling = Mood::Calm;
    std::vector<std::int32_t> Scores{1, 2, 3};
    std::map<std::uint32_t, Entry> Notes;
    std::optional<Entry> Best;
    std::unique_ptr<Counter> Visits;
    engine::Date Seen;
    float Speed = 0.5f;
    bool IsAway = false;
};

// The same class as an older game knew it: fewer fields, one that is gone, another order.
struct EarlyPlayer {
    std::vector<std::uint8_t> Face;
    std::string Name = "someone";
    bool IsAway = true;
};

struct Look {
    core::StoredEnum<Mood> Face = Mood::Merry;
    core::StoredEnum<Clothes> Worn = Clothes::None;
};

struct Prize {
    std::string Name;
};

struct EventBase {
    std::uint32_t Id = 0;
    std::uint8_t State = 0;
};
struct MapEvent : EventBase {
    std::vector<Entry> Packages;
};

}  // namespace

template <>
inline constexpr auto core::StoredForm<Entry> = core::Record(
    {.Class = 2}, core::Stored(1, &Entry::Key), core::Stored(2, &Entry::Value));

template <>
inline constexpr auto core::StoredForm<WordsByKey> = core::Record(
    {.Container = 1, .Class = 1}, core::Stored(1, &WordsByKey::Entries));

template <>
inline constexpr auto core::StoredForm<Counter> = core::Record(
    {.Container = 5, .Class = 5}, core::Stored(1, &Counter::Count));

template <>
inline constexpr auto core::StoredForm<Player> = core::Record({.Container = 9, .Class = 9},
    core::Stored(1, &Player::Name),
    core::Stored(2, &Player::Feeling),
    core::Stored(3, &Player::Scores),
    core::Stored(4, &Player::Notes),
    core::Stored(5, &Player::Best),
    core::Stored(6, &Player::Visits),
    core::Stored(7, &Player::Seen),
    core::Stored(8, &Player::Speed),
    core::Stored(9, &Player::IsAway));

template <>
inline constexpr auto core::StoredForm<EarlyPlayer> = core::Record({.Container = 9, .Class = 9},
    core::Stored(20, &EarlyPlayer::Face),
    core::Stored(9, &EarlyPlayer::IsAway),
    core::Stored(1, &EarlyPlayer::Name));

template <>
inline constexpr auto core::StoredForm<Look> = core::Record(
    {.Container = 4, .Class = 4}, core::Stored(1, &Look::Face), core::Stored(2, &Look::Worn));

template <>
inline constexpr auto core::StoredForm<Prize> = core::Record(
    {.Container = 8, .Class = 8, .ReportsFaults = true}, core::Stored(1, &Prize::Name));

template <>
inline constexpr auto core::StoredForm<EventBase> = core::Record(
    {.Class = 7}, core::Stored(1, &EventBase::Id), core::Stored(2, &EventBase::State));

template <>
inline constexpr auto core::StoredForm<MapEvent> = core::Record(
    {.Container = 3, .Class = 12}, core::StoredForm<EventBase>, core::StoredArray(10, &MapEvent::Packages));

namespace {

Player FullPlayer() {
    Player player;
    player.Name = "Ida";
    player.Feeling = Mood::Merry;
    player.Scores = {-7, 2'000'000'000};
    player.Notes = {{4, {"hat", "red"}}, {9, {"cup", ""}}};
    player.Best = Entry{"level", "12"};
    player.Visits = std::make_unique<Counter>(Counter{77});
    player.Seen = engine::Date::Of(2026, 8, 14, 10, 24, 5, engine::DateKind::Utc);
    player.Speed = 1.25f;
    player.IsAway = true;
    return player;
}

TEST(Records, HaveTheirExactBytes) {
    EXPECT_EQ(*core::WriteRecord(WordsByKey{{{"a", "b"}}}),
        FromHex(
            "01 0100 0100 13000000 0B00 1E000000 08000000 010101D202 020201D002D0 01 0100 010061 010062"));
    EXPECT_EQ(*core::WriteRecord(Counter{300}),
        FromHex("01 0500 0100 13000000 0400 17000000 04000000 050101CD 05 2C010000"));

    MapEvent event;
    event.Id = 5;
    event.Packages = {{"k", ""}};
    EXPECT_EQ(*core::WriteRecord(event),
        FromHex("01 0300 0100 13000000 0F00 22000000 0C000000 0C0301CD02C90AD102 020201D002D0 0C"
                "05000000 00 0100 01006B 0000"))
        << "inherited fields come before the record's own";
}

TEST(Records, ComeBackWhole) {
    const Player player = FullPlayer();
    const auto read = core::ReadRecord<Player>(*core::WriteRecord(player));
    ASSERT_TRUE(read) << read.Fault().Reason;
    EXPECT_EQ(read->Name, player.Name);
    EXPECT_EQ(read->Feeling, player.Feeling);
    EXPECT_EQ(read->Scores, player.Scores);
    EXPECT_EQ(read->Notes, player.Notes);
    EXPECT_EQ(read->Best, player.Best);
    EXPECT_EQ(read->Visits->Count, 77u);
    EXPECT_EQ(read->Seen, player.Seen);
    EXPECT_EQ(read->Speed, player.Speed);
    EXPECT_TRUE(read->IsAway);
}

TEST(Records, AreReadByOtherVersionsOfTheGame) {
    const auto early = core::ReadRecord<EarlyPlayer>(*core::WriteRecord(FullPlayer()));
    ASSERT_TRUE(early) << early.Fault().Reason;
    EXPECT_EQ(early->Name, "Ida");
    EXPECT_TRUE(early->IsAway);
    EXPECT_TRUE(early->Face.empty());

    const auto late = core::ReadRecord<Player>(*core::WriteRecord(EarlyPlayer{{1, 2, 3}, "Bo", false}));
    ASSERT_TRUE(late) << late.Fault().Reason;
    EXPECT_EQ(late->Name, "Bo");
    EXPECT_EQ(late->Scores, Player().Scores) << "a field that isn't stored keeps the value of a new record";
    EXPECT_FALSE(late->Best);
}

TEST(Records, AValueOfALaterGameReadsAsTheFirstAndIsWrittenAsItCame) {
    const std::string later = FromHex("01 0400 0100 13000000 0600 19000000 03000000 040201C902CB 04 07 0180");
    auto look = core::ReadRecord<Look>(later);
    ASSERT_TRUE(look) << look.Fault().Reason;
    EXPECT_EQ(look->Face, Mood::Calm) << "what isn't known is zero, whatever a new record has";
    EXPECT_FALSE(look->Face.IsKnown());
    EXPECT_EQ(static_cast<int>(look->Face), 7);
    EXPECT_EQ(static_cast<int>(Clothes(look->Worn)), 0x8001) << "flags keep what others have added";
    EXPECT_EQ(*core::WriteRecord(*look), later);

    look->Face = Mood::Merry;
    EXPECT_EQ(core::ReadRecord<Look>(*core::WriteRecord(*look))->Face, Mood::Merry);
}

TEST(Records, RefuseWhatCantBeStored) {
    Player player = FullPlayer();
    player.Best.reset();
    EXPECT_EQ(core::WriteRecord(player).Fault(), "[Serializer] Try serialize null object of type 'Entry'");

    player = FullPlayer();
    player.Name.assign(70'000, 'x');
    EXPECT_EQ(core::WriteRecord(player).Fault(),
        "Try serialize too long string. length (bytes): 70000. limit: 65535");

    player = FullPlayer();
    player.Scores.resize(65'535);
    EXPECT_EQ(core::ReadRecord<Player>(*core::WriteRecord(player))->Scores.size(), 65'535u);
    player.Scores.resize(65'536);
    EXPECT_EQ(core::WriteRecord(player).Fault(), "Try serialize too long list. length: 65536. limit: 65535");
}

TEST(Records, SayWhereAndWhyTheyCantBeRead) {
    const struct {
        const char* Name;
        const char* Bytes;
        std::size_t Offset;
        const char* Reason;
    } cases[] = {
        {"nothing", "", 0, "the data ends too early"},
        {"another format",
            "02 0500 0100 13000000 0400 17000000 04000000 050101CD 05 2C010000",
            0,
            "[Serializer] Required version not equal to supported. required 2"},
        {"another record",
            "01 0500 0100 13000000 0400 17000000 04000000 060101CD 06 2C010000",
            23,
            "CounterGeneratedContainer. DeserializeContent. wrong marker. has: 6, wait: 5"},
        {"its class isn't described",
            "01 0500 0100 13000000 0000 17000000 04000000 05 2C010000",
            20,
            "[Serializer] Can't find deserialization description for type 'Counter'"},
        {"an unknown field of an unknown class",
            "01 0500 0100 13000000 0400 17000000 04000000 05010963 05 2C010000",
            24,
            "QuellSerializer.SkipCustomTypeItem Try skip unknown type with id: '99'"},
        {"an unknown field of an unknown kind",
            "01 0500 0100 13000000 0400 17000000 04000000 050109D7 05 2C010000",
            24,
            "unknown kind of value 215"},
        {"the last byte is missing",
            "01 0500 0100 13000000 0400 17000000 04000000 050101CD 05 2C0100",
            24,
            "the data ends too early"},
    };
    for (const auto& [name, bytes, offset, reason] : cases) {
        SCOPED_TRACE(name);
        const auto read = core::ReadRecord<Counter>(FromHex(bytes));
        ASSERT_FALSE(read);
        EXPECT_EQ(read.Fault().Offset, offset);
        EXPECT_EQ(read.Fault().Reason, reason);
    }
}

TEST(Records, ReportTheirFaultsIfTheirFormSaysSo) {
    engine::Singletons singletons;
    std::vector<core::EventTexts> events;
    core::TheOutside().SendEvent = [&](const std::string&, const core::EventTexts& texts) {
        events.push_back(texts);
    };
    EXPECT_FALSE(core::WriteRecord(Prize{std::string(70'000, 'x')}));
    EXPECT_FALSE(core::ReadRecord<Prize>("\x02"));
    EXPECT_FALSE(core::ReadRecord<Counter>("\x02"));
    EXPECT_FALSE(core::ReadRecord<Prize>("")) << "no bytes are no damaged record";
    engine::Singleton<engine::PostedCalls>().RunAll();
    ASSERT_EQ(events.size(), 2u);
    EXPECT_EQ(events[1],
        (core::EventTexts{{"module", "serializer"},
            {"version", "1.4.0"},
            {"source", "[QuellSerializer] Exception:"},
            {"reason", "serialize_error"},
            {"object", "[Serializer] Required version not equal to supported. required 2"}}));
}

TEST(Records, SkipUnknownCollectionsOfAnyShape) {
    // Field 9: texts to lists of ints. Field 8: an array of bytes. Field 7: a list of class 2 {text, float}.
    const auto read = core::ReadRecord<Counter>(FromHex(
        "01 0500 0100 13000000 1500 17000000 00000000 050409D3D0D2CC08D1C907D20201CD 020201D002D5 05"
        "0200 010061 0200 0100000002000000 0000 0000   0300 010203   0100 0000 0000803F   2C010000 FFFF"));
    ASSERT_TRUE(read) << read.Fault().Reason << " at " << read.Fault().Offset;
    EXPECT_EQ(read->Count, 300u);
}

TEST(Records, ValuesStandAloneToo) {
    using Variants = std::map<std::uint32_t, std::uint32_t>;
    const std::string bytes = FromHex("0200 01000000 07000000 03000000 FF000100");
    const auto written = core::WriteBareValue(Variants{{1, 7}, {3, 0x100FF}});
    ASSERT_TRUE(written);
    EXPECT_EQ(*written, bytes);
    const auto read = core::ReadBareValue<Variants>(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(*read, (Variants{{1, 7}, {3, 0x100FF}}));

    const struct {
        const char* Name;
        std::string Bytes;
        const char* Reason;
    } cases[] = {
        {"cut short", bytes.substr(0, bytes.size() - 1), "the data ends too early"},
        {"nothing at all", "", "the data ends too early"},
        {"a key twice",
            FromHex("0200 01000000 07000000 01000000 08000000"),
            "a dictionary has the same key twice"},
    };
    for (const auto& [name, damaged, reason] : cases) {
        SCOPED_TRACE(name);
        const auto fault = core::ReadBareValue<Variants>(damaged);
        ASSERT_FALSE(fault);
        EXPECT_EQ(fault.Fault().Reason, reason);
    }
    Variants tooMany;
    for (std::uint32_t i = 0; i < 65536; ++i) tooMany[i] = i;
    EXPECT_EQ(core::WriteBareValue(tooMany).Fault(),
        "Try serialize too long dictionary. length: 65536. limit: 65535");
}

TEST(Records, StopAtDescriptionsThatNeverEnd) {
    // Class 5 holds class 6 255 times, class 6 class 7 and so on, and none of them takes a byte.
    std::string bytes = FromHex("01 0500 0100 13000000 0000 17000000 00000000");
    for (int id = 5; id < 45; ++id) {
        bytes += {static_cast<char>(id), '\xFF'};
        for (int field = 0; field < 255; ++field) bytes += {'\x09', static_cast<char>(id + 1)};
    }
    bytes += {'\x2D', '\0'};
    const auto length = static_cast<std::uint16_t>(bytes.size() - 19);
    std::memcpy(bytes.data() + 9, &length, 2);
    bytes += '\x05';

    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(core::ReadRecord<Counter>(bytes).Fault().Reason, "more records than the data can hold");
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));

    EXPECT_EQ(core::ReadRecord<Counter>(FromHex("01 0500 0100 13000000 0400 17000000 00000000 05010905 05"))
                  .Fault()
                  .Reason,
        "records lie too deep in each other");

    // A field of 100 lists in each other. With 60,000 of them, an answer of 1 MB took some 20 seconds.
    const std::string lists = FromHex("01 0500 0100 13000000 6800 17000000 00000000 050109") +
                              std::string(100, '\xD2') + FromHex("CC 05 0000");
    EXPECT_EQ(core::ReadRecord<Counter>(lists).Fault().Reason, "collections lie too deep in each other");
}

TEST(Records, SurviveAnyDamage) {
    const std::string whole = *core::WriteRecord(FullPlayer());
    for (std::size_t length = 0; length < whole.size(); ++length) {
        EXPECT_FALSE(core::ReadRecord<Player>(whole.substr(0, length))) << "cut to " << length;
    }
    std::mt19937 random(7);
    const auto start = std::chrono::steady_clock::now();
    for (int round = 0; round < 50'000; ++round) {
        std::string bytes = whole;
        for (int hits = 1 + static_cast<int>(random() % 4); hits > 0; --hits) {
            bytes[random() % bytes.size()] = static_cast<char>(random());
        }
        const auto player = core::ReadRecord<Player>(bytes);
        EXPECT_TRUE(!player || player->Name.size() < bytes.size());
        (void)core::ReadRecord<EarlyPlayer>(bytes);
    }
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(60));
}

}  // namespace
