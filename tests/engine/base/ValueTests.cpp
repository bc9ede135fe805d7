#include "engine/base/Clock.h"
#include "engine/base/Curve.h"
#include "engine/base/Date.h"
#include "engine/base/Event.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "engine/base/Singletons.h"
#include "engine/base/StringBuilderLog.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Format, PutsValuesInPlaceAndLeavesTheRest) {
    const struct {
        std::string Shown;
        const char* Expected;
    } cases[] = {
        {Format("{0} of {1}", 3, "ten"), "3 of ten"},
        {Format("{0:00}:{1:00}", 5, 123), "05:123"},
        {Format("{0:00}", -5), "-05"},
        {Format("{0:0.00} {0:0}", 2.345), "2.35 2"},
        {Format("{0:X2} {0:x4}", 11), "0B 000b"},
        {Format("{0:0.0}", 7), "7.0"},
        {Format("{0} {5} {x} {", 1), "1 {5} {x} {"},
        {Format("{{0}}", 1), "{1}"},
        {Format("{0}", 0.1f), "0.10000000149011612"},
        {ToText(0.1f), "0.1"},
        {ToText(-250000.0), "-250000"},
    };
    for (const auto& [shown, expected] : cases) EXPECT_EQ(shown, expected);
}

TEST(Date, KnowsTheCalendar) {
    const Date leap = Date::Of(2024, 2, 29, 13, 5, 9, DateKind::Utc);
    EXPECT_EQ(leap.Format("dd.MM.yyyy HH:mm:ss d/M/yy"), "29.02.2024 13:05:09 29/2/24");
    EXPECT_EQ(leap.AddMonths(12).Format("yyyy-MM-dd"), "2025-02-28");
    EXPECT_EQ(leap.AddMonths(-1).Format("yyyy-MM-dd"), "2024-01-29");
    EXPECT_EQ(leap.WeekDay(), 4);
    EXPECT_EQ(Date::FromUnix(leap.ToUnix()), leap);
    EXPECT_EQ(Date::FromUnix(-1).ToUnix(), -1);
    EXPECT_EQ(Date::Parse("2024-02-29T14:05:09+01:00"), leap);
    EXPECT_EQ(Date::Parse("2024-02-29 13:05:09.5"), leap + Duration::Seconds(0.5));
    for (const char* bad : {"2023-02-29", "2024-13-01", "2024-02-29T25:00", "2024-02-29x", "24-02-29", ""}) {
        EXPECT_FALSE(Date::Parse(bad)) << bad;
    }
}

TEST(Curve, GoesAsItsNameSays) {
    const struct {
        const char* Name;
        Curve Way;
        float At;
        float Value;
    } cases[] = {
        {"standard", Curve(0.25f, 0.1f, 0.25f, 1), 0.5f, 0.802f},
        {"pop", Curve(0.23f, 1.56f, 0.57f, 1.24f), 0.5f, 1.199f},
        {"back", Curve(Ease::OutBack, 2), 0.5f, 1.125f},
        {"quad", Ease::OutQuad, 0.5f, 0.75f},
        {"slow in and out", Ease::InOutQuad, 0.25f, 0.125f},
        {"past the end", Ease::InCubic, 3, 1},
    };
    for (const auto& [name, way, at, value] : cases) EXPECT_NEAR(way(at), value, 0.0006f) << name;
    for (const auto& row : NamesOf<Ease>()) {
        EXPECT_NEAR(Curve(row.Value)(0), 0, 1e-6f) << row.Name;
        EXPECT_NEAR(Curve(row.Value)(1), 1, 1e-6f) << row.Name;
    }
}

TEST(Matrix, InverseUndoesTurnsAndMirrors) {
    const Matrix matrix = Matrix::Make({3, -2}, 35, {-2, 0.5f});
    const Vec2 point = matrix.Inverse() * (matrix * Vec2{7, 11});
    EXPECT_NEAR(point.X, 7, 1e-4f);
    EXPECT_NEAR(point.Y, 11, 1e-4f);
}

TEST(Box, TellsWhetherItIsMetAndHowFarOneMayGo) {
    const Box wall{-1, -1, 2, 2};
    const struct {
        const char* Name;
        Box Mover;
        Vec2 Move, Direction;
        bool Meets;
        Vec2 Allowed;
    } cases[] = {
        {"overlapping, to the right", {-2.5f, -1, 2, 2}, {}, {1, 0}, true, {-0.5085f, 0}},
        {"touching", {1, -1, 2, 2}, {}, {-1, 0}, true, {0.0085f, 0}},
        {"touching at a corner, mirrored", {-1, -1, -2, -2}, {}, {0, 1}, true, {0, -0.0085f}},
        {"far away", {-4, -1, 2, 2}, {}, {1, 0}, false, {}},
        {"far away, but moved into it", {-4, -1, 2, 2}, {1.5f, 0}, {1, 0}, true, {0.9915f, 0}},
        {"moved past it", {0, 4, 2, 2}, {0, -9}, {0, -1}, false, {0, -2.9915f}},
        {"slanting", {0, 0, 2, 2}, {}, {0.7f, 0.7f}, true, {}},
    };
    for (const auto& [name, mover, move, direction, meets, allowed] : cases) {
        EXPECT_EQ(wall.IntersectsXY(mover, move), meets) << name;
        EXPECT_LT((wall.AllowableDistanceXY(mover, move, direction) - allowed).Length(), 1e-5f) << name;
    }
}

TEST(Color, ItsTextHasTheAlphaWhenWantedOrNeeded) {
    const struct {
        Color Shade;
        const char *Short, *Whole;
    } cases[] = {
        {{1, 0.5f, 0.2f, 1}, "#FF8033", "#FF8033FF"},
        {{0, 2, -1, 0.3f}, "#00FF004C", "#00FF004C"},
    };
    for (const auto& [shade, shortText, whole] : cases) {
        EXPECT_EQ(shade.ToHex(), shortText);
        EXPECT_EQ(shade.ToStringHexRGBA(), whole);
    }
}

TEST(EnumNames, PeopleMayTypeThemInAnyCase) {
    for (const char* text : {"outBack", "OutBack", "OUTBACK", "outback"}) {
        EXPECT_EQ(TryParseToEnum<Ease>(text), Ease::OutBack) << text;
    }
    EXPECT_EQ(TryParseToEnum<Ease>(std::to_string(static_cast<int>(Ease::OutBack))), Ease::OutBack);
    for (const char* text : {"", "out", "outBack2", "999"}) EXPECT_FALSE(TryParseToEnum<Ease>(text)) << text;
}

TEST(StringBuilderLog, TellsTheWorstFirst) {
    StringBuilderLog log;
    log.Log("started");
    log.LogWarning("slow");
    log.LogError("no file");
    log.LogAssert("no arrows");
    log.LogException(std::runtime_error("on purpose"));
    log.LogError("no folder");
    EXPECT_EQ(log.GetLog(StringBuilderLog::Kind::Error), "no file\nno folder\n");
    EXPECT_EQ(log.GetLog(), "std::runtime_error: on purpose\nno file\nno folder\nno arrows\nslow\nstarted\n");
}

TEST(Random, RepeatsItselfAndStaysInRange) {
    RandomSource a(7), b(7), c(8);
    EXPECT_EQ(a.Next(), b.Next());
    EXPECT_NE(a.Next(), c.Next());
    int seen = 0;
    for (int i = 0; i < 1000; ++i) {
        const int number = a.Int(-2, 3);
        ASSERT_GE(number, -2);
        ASSERT_LT(number, 3);
        seen |= 1 << (number + 2);
    }
    EXPECT_EQ(seen, 31);
    EXPECT_EQ(a.Int(5, 5), 5);
}

class EventTest : public testing::Test {
protected:
    struct Listener : Tracked {
        std::string* Heard = nullptr;
        char Name = '?';
        void Hear(int) { *Heard += Name; }
    };
    EventTest() {
        _a.Heard = _b.Heard = &_heard;
        _a.Name = 'a';
        _b.Name = 'b';
    }
    Singletons _singletons;
    std::string _heard;
    Listener _a, _b;
};

TEST(Singletons, WhatIsMadeWhileTheyEndEndsToo) {
    static int living;
    living = 0;
    struct Young {
        Young() { ++living; }
        ~Young() { --living; }
    };
    struct Old {
        ~Old() { Singleton<Young>(); }
    };
    {
        const Singletons singletons;
        Singleton<Old>();
        Singleton<Young>();
    }
    EXPECT_EQ(living, 0);
}

TEST_F(EventTest, WalksTheListAsItWasAtItsStart) {
    Event<int> event;
    event.Add(_a, &Listener::Hear);
    event.Add(_a, [&](int) {
        event.Remove(_b, &Listener::Hear);
        event.Add(_a, [&](int) { _heard += '+'; });
    });
    event.Add(_b, &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(_heard, "ab") << "removed ones are still told, added ones not yet";
    _heard.clear();
    event.Raise(1);
    EXPECT_EQ(_heard, "a+");
}

TEST_F(EventTest, EndsWithItsListenersAndOutlivesTheirFaults) {
    auto event = std::make_unique<Event<int>>();
    auto gone = std::make_unique<Listener>();
    gone->Heard = &_heard;
    event->Add(*gone, &Listener::Hear);
    event->Add(_a, [&](int) {
        gone.reset();
        throw std::runtime_error("on purpose");
    });
    event->Add(_a, &Listener::Hear);
    event->Add(_a, &Listener::Hear);
    event->Remove(_a, &Listener::Hear);
    Log().Silent = true;
    event->Raise(1);
    event->Raise(1);
    EXPECT_EQ(_heard, "?aa");
    event->Add(_a, [&](int) { event.reset(); });
    event->Add(_b, &Listener::Hear);
    event->Raise(1);
    EXPECT_EQ(_heard, "?aaab") << "an event may die while it is raised";
}

}  // namespace
}  // namespace engine
