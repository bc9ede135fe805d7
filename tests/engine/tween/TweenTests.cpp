#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/debug/TestApp.h"
#include "engine/tween/Sequence.h"

#include <gtest/gtest.h>

#include <deque>
#include <limits>
#include <map>
#include <optional>

namespace engine {
namespace {

struct Number final : Tracked {
    float X = 0;
};

/// Three numbers to move, and what was called: C and K are the outermost tween's completion and kill, c and k
/// those of an inner one, ! stands on a timeline.
struct Stage {
    std::string Log;  // the first member, because tweens that end with the numbers still write to it
    std::unique_ptr<Number> V = std::make_unique<Number>();
    Number W, U, Owner;
    Tween Outer;
    float Seen = -1;      // by a callback
    double CalledAt = 0;  // seconds since the start
    double Began = Clock().Time;

    std::function<void()> Tell(const char* what) {
        return [this, what] { Log += (Log.empty() ? "" : " ") + std::string(what); };
    }
    Tween ToV(float end, float seconds) { return To(*V, &Number::X, end, seconds).Ease(Ease::Linear); }
    Tween ToW(float end, float seconds) { return To(W, &Number::X, end, seconds).Ease(Ease::Linear); }
    Tween ToU(float end, float seconds) { return To(U, &Number::X, end, seconds).Ease(Ease::Linear); }
    Sequence Row() { return Sequence(Owner); }
    template <class T>
    T& Inner(T&& tween) {
        return tween.OnComplete(Tell("c")).OnKill(Tell("k"));
    }
};

struct Moment {
    double At = 0;
    std::function<void(Stage&)> Do;  // before looking
    std::optional<float> V, W, U;
    const char* Log = nullptr;
};

struct Case {
    const char* Name;
    std::function<Tween(Stage&)> Build;
    std::vector<Moment> Moments;
    std::optional<float> Duration;
};

const auto KillOuter = [](Stage& s) { Kill(s.Outer); };
const auto CompleteOuter = [](Stage& s) { Kill(s.Outer, Finish::Complete); };
const int Tag = 0;

std::vector<Case> Cases() {
    const auto delayedJoin = [](Stage& s) {
        return s.Row().Append(s.ToV(1, 1)).Join(s.ToW(1, 1).Delay(0.25f)).Join(s.ToU(1, 1));
    };
    const auto gapInside = [](Stage& s) {
        return s.Row().Append(s.ToV(1, 1)).Join(s.Row().Delay(0.25f).Append(s.ToW(1, 1))).Join(s.ToU(1, 1));
    };
    const auto withCall = [](Stage& s) {
        return s.Row().Append(s.ToV(1, 1)).Call(s.Tell("!")).Append(s.Inner(s.Row().Append(s.ToW(1, 1))));
    };
    const auto endingItself = [](Finish how) {
        return [how](Stage& s) {
            return s.Row()
                .Append(s.ToV(1, 1))
                .CallAt(0.5f, [&s, how] { s.Tell("!")(), Kill(s.Outer, how); })
                .CallAt(0.7f, s.Tell("!"));
        };
    };
    return {
        {"from where it stands",
            [](Stage& s) { return s.ToV(10, 1); },
            {{0.25, {}, 2.5f}, {1, {}, 10, {}, {}, "C K"}}},
        {"out quad unless told otherwise",
            [](Stage& s) { return To(*s.V, &Number::X, 1, 1); },
            {{0.5, {}, 0.75f}}},
        {"from a value at once", [](Stage& s) { return s.ToV(10, 1).From(4); }, {{0, {}, 4}, {0.5, {}, 7}}},
        {"from a value at its start",
            [](Stage& s) { return s.ToV(10, 1).FromAtStart(4).Delay(1); },
            {{0.5, {}, 0}, {1.5, {}, 7}}},
        {"relative to where it starts",
            [](Stage& s) {
                s.V->X = 3;
                return s.ToV(5, 1).Relative().Delay(0.5f);
            },
            {{0.25, [](Stage& s) { s.V->X = 8; }, 8}, {1, {}, 10.5f}, {1.5, {}, 13}}},
        {"one after the other",
            [](Stage& s) { return s.Row().Append(s.ToV(10, 1)).Append(s.ToV(0, 0.5f)); },
            {{1.25, {}, 5}},
            1.5f},
        {"a joined delay holds for the next", delayedJoin, {{0.5, {}, 0.5f, 0.25f, 0.25f}}, 1.25f},
        {"a sequence keeps its delay to itself", gapInside, {{0.5, {}, 0.5f, 0.25f, 0.5f}}, 1.25f},
        {"append goes behind what was inserted",
            [](Stage& s) { return s.Row().Append(s.ToV(1, 1)).Insert(2, s.ToW(1, 1)).Append(s.ToU(1, 1)); },
            {{3, {}, 1, 1, 0}, {3.5, {}, 1, 1, 0.5f}},
            4.0f},
        {"what is joined after a wait starts behind it",
            [](Stage& s) { return s.Row().Append(s.ToV(1, 1)).Wait(1).Join(s.ToW(1, 1)); },
            {{2, {}, 1, 0}, {2.5, {}, 1, 0.5f}},
            3.0f},
        {"a callback sees its own moment",
            [](Stage& s) { return s.Row().Append(s.ToV(10, 1)).CallAt(0.5f, [&s] { s.Seen = s.V->X; }); },
            {{2, [](Stage& s) { EXPECT_NEAR(s.Seen, 5, 1e-4); }, 10}}},
        {"so does one of a bent inner sequence",
            [](Stage& s) {
                return s.Row()
                    .Append(s.Row().Ease(Ease::InQuad).Wait(1).CallAt(0.25f, [&s] { s.Seen = s.W.X; }))
                    .Join(s.ToW(1, 1));
            },
            {{2, [](Stage& s) { EXPECT_NEAR(s.Seen, 0.5, 1e-4); }}}},
        {"an ease bends the whole sequence",
            [](Stage& s) {
                return s.Row()
                    .Append(s.ToV(1, 1))
                    .Append(s.ToV(2, 1))
                    .CallAt(1, [&s] { s.CalledAt = Clock().Time - s.Began; })
                    .Ease(Ease::OutQuad);
            },
            {{0.5, {}, 0.875f},
                {0.585, [](Stage& s) { EXPECT_EQ(s.CalledAt, 0); }},
                {0.587, {}},
                {2, [](Stage& s) { EXPECT_NEAR(s.CalledAt, 0.586, 0.0011); }, 2}}},
        {"times count after the delay",
            [](Stage& s) { return s.Row().Delay(1).Append(s.ToV(1, 1)).CallAt(0.5f, s.Tell("!")); },
            {{1.25, {}, 0.25f, {}, {}, ""}, {1.5, {}, 0.5f, {}, {}, "!"}}},
        {"loops",
            [](Stage& s) { return s.ToV(1, 1).Loops(3); },
            {{1.5, {}, 0.5f}, {3, {}, 1, {}, {}, "C K"}}},
        {"there and back",
            [](Stage& s) { return s.ToV(1, 1).Loops(2, Loop::Yoyo); },
            {{1.25, {}, 0.75f}, {2, {}, 0, {}, {}, "C K"}}},
        {"adding up", [](Stage& s) { return s.ToV(90, 1).Loops(-1, Loop::Add); }, {{2.5, {}, 225}}},
        {"an endless sequence starts again from its first start",
            [](Stage& s) {
                s.V->X = 5;
                return s.Row().Append(s.ToV(10, 1)).Append(s.ToV(20, 1)).Loops(-1);
            },
            {{2.5, {}, 7.5f}}},
        {"turns too short to be seen don't stop the game",
            [](Stage& s) { return s.Row().Append(s.ToV(1, 1e-5f)).CallAt(0, s.Tell("!")).Loops(-1); },
            {{1, {}, {}, {}, {}, "!"}}},
        {"nor does a time without end",
            [](Stage& s) { return s.Row().Append(s.ToV(1, std::numeric_limits<float>::infinity())); },
            {{1, {}, 0}}},
        {"a sequence there and back, its calls only there",
            [](Stage& s) {
                return s.Row()
                    .Append(s.ToV(1, 1))
                    .CallAt(0.5f, s.Tell("!"))
                    .Append(s.ToV(3, 1))
                    .Append(s.ToW(1, 1))
                    .Loops(3, Loop::Yoyo);
            },
            {{3.5, {}, 3, 0.5f, {}, "!"},
                {4.5, {}, 2, 0},
                {5.5, {}, 0.5f},
                {6.75, {}, 0.75f, 0, {}, "! !"},
                {9, {}, 3, 1, {}, "! ! C K"}}},
        {"inner ends in a loop",
            [](Stage& s) { return s.Row().Append(s.Inner(s.ToV(1, 1))).Loops(2); },
            {{3, {}, 1, {}, {}, "c c k C K"}}},
        {"the later-started writes last",
            [](Stage& s) { return s.Row().Append(s.ToV(10, 2)).Insert(1, s.ToV(0, 0.5f)); },
            {{1.25, {}, 2.5f}, {1.75, {}, 8.75f}}},
        {"kill",
            [](Stage& s) { return s.ToV(1, 1); },
            {{0.4, KillOuter, 0.4f, {}, {}, "K"}, {1, {}, 0.4f, {}, {}, "K"}}},
        {"kill complete", [](Stage& s) { return s.ToV(1, 1); }, {{0.4, CompleteOuter, 1, {}, {}, "C K"}}},
        {"kill complete leaves out calls", withCall, {{0.4, CompleteOuter, 1, 1, {}, "c k C K"}}},
        {"kill a sequence", withCall, {{0.4, KillOuter, 0.4f, 0, {}, "k K"}}},
        {"an endless one just stops",
            [](Stage& s) { return s.ToV(1, 1).Loops(-1); },
            {{0.4, CompleteOuter, 0.4f, {}, {}, "K"}}},
        {"kill complete there and back",
            [](Stage& s) { return s.ToV(1, 1).Loops(2, Loop::Yoyo); },
            {{0.4, CompleteOuter, 0, {}, {}, "C K"}}},
        {"kill complete of a loop ends its parts once",
            [](Stage& s) { return s.Row().Append(s.Inner(s.ToV(1, 1))).Append(s.ToW(1, 1)).Loops(5); },
            {{0.4, CompleteOuter, 1, 1, {}, "c k C K"}}},
        {"kill in the delay",
            [](Stage& s) { return s.ToV(1, 1).Delay(1); },
            {{0.4, KillOuter, 0, {}, {}, "K"}}},
        {"kill complete in the delay",
            [](Stage& s) { return s.ToV(1, 1).Delay(1); },
            {{0.4, CompleteOuter, 1, {}, {}, "C K"}}},
        {"killed by its own call", endingItself(Finish::None), {{2, {}, 0.5f, {}, {}, "! K"}}},
        {"completed by its own call", endingItself(Finish::Complete), {{2, {}, 1, {}, {}, "! C K"}}},
        {"its completion can't kill it",
            [](Stage& s) { return s.ToV(1, 1); },
            {{0,
                 [](Stage& s) {
                     s.Outer.OnComplete([&s] {
                         s.Tell("C")();
                         EXPECT_FALSE(s.Outer.Active());
                         Kill(s.Outer, Finish::Complete);
                     });
                 }},
                {2, {}, 1, {}, {}, "C K"}}},
        {"a part dies with its target",
            [](Stage& s) { return s.Row().Append(s.Inner(s.ToV(1, 1))).Append(s.ToW(1, 1)); },
            {{0.4, [](Stage& s) { s.V = nullptr; }, {}, 0, {}, "k"}, {2, {}, {}, 1, {}, "k C K"}}},
        {"a finished part isn't touched on the way back when its target is gone",
            [](Stage& s) { return s.Row().Append(s.ToV(1, 1)).Append(s.ToW(1, 1)).Loops(2, Loop::Yoyo); },
            {{1.5, [](Stage& s) { s.V = nullptr; }, {}, 0.5f}, {4, {}, {}, 0, {}, "C K"}}},
        {"a part dies by its tag",
            [](Stage& s) { return s.Row().Append(s.Inner(s.ToV(1, 1)).Tag(&Tag)).Join(s.ToW(1, 1)); },
            {{0.4, [](Stage&) { KillTagged(&Tag); }, 0.4f, 0.4f, {}, "k"}, {1, {}, 0.4f, 1, {}, "k C K"}}},
        {"standing time",
            [](Stage& s) {
                Clock().TimeScale = 0;
                s.ToW(1, 1);
                return s.ToV(1, 1).Unscaled();
            },
            {{0.5, {}, 0.5f, 0}}},
        {"pause and play",
            [](Stage& s) { return s.ToV(1, 1); },
            {{0.25, [](Stage& s) { s.Outer.Pause(); }},
                {0.75, [](Stage& s) { s.Outer.Play(); }, 0.25f},
                {1, {}, 0.5f}}},
        {"an empty sequence",
            [](Stage& s) { return s.Row(); },
            {{0, {}, {}, {}, {}, ""}, {0.01, {}, {}, {}, {}, "C K"}}},
        {"a delayed call",
            [](Stage& s) { return After(s.Owner, 1, {}); },
            {{0.9, {}, {}, {}, {}, ""}, {1, {}, {}, {}, {}, "C K"}}},
    };
}

TEST(Tweens, KeepTheirTimesAtAnyFrameRate) {
    for (const double frame : {1.0 / 60, 0.001, 0.0371, 100.0}) {
        for (const Case& row : Cases()) {
            SCOPED_TRACE(std::string(row.Name) + ", frames of " + std::to_string(frame) + " s");
            TestApp app;
            Stage stage;
            stage.Outer = row.Build(stage);
            stage.Outer.OnComplete(stage.Tell("C")).OnKill(stage.Tell("K"));
            EXPECT_FLOAT_EQ(stage.Outer.Duration(), row.Duration.value_or(stage.Outer.Duration()));
            double now = 0;
            for (const Moment& moment : row.Moments) {
                for (; now < moment.At - 1e-9; now += std::min(frame, moment.At - now)) {
                    app.Step(std::min(frame, moment.At - now));
                }
                SCOPED_TRACE("after " + std::to_string(moment.At) + " s");
                if (moment.Do) moment.Do(stage);
                if (moment.V) {
                    EXPECT_NEAR(stage.V->X, *moment.V, 1e-3);
                }
                if (moment.W) {
                    EXPECT_NEAR(stage.W.X, *moment.W, 1e-3);
                }
                if (moment.U) {
                    EXPECT_NEAR(stage.U.X, *moment.U, 1e-3);
                }
                if (moment.Log) {
                    EXPECT_EQ(stage.Log, moment.Log);
                }
            }
        }
    }
}

/// A sequence of random parts, inner sequences among them. The parts of each compete for two numbers.
class RandomTimeline {
public:
    explicit RandomTimeline(std::uint64_t seed) : _chance(seed) {}

    Sequence Make(int depth) {
        std::array<Number*, 2> numbers{&_numbers.emplace_back(), &_numbers.emplace_back()};
        Sequence sequence(_owner);
        const int parts = _chance.Int(1, 4);
        for (int i = 0; i < parts; ++i) {
            const Tween part = depth > 0 && _chance.Int(0, 3) == 0 ? Tween(Make(depth - 1))
                                                                   : Leaf(*numbers[_chance.Int(0, 2)]);
            switch (_chance.Int(0, 4)) {
            case 0:
                sequence.Join(part);
                break;
            case 1:
                sequence.Insert(Time(), part);
                break;
            case 2:
                sequence.Wait(Time()).Append(part);
                break;
            default:
                sequence.Append(part);
            }
            if (_chance.Int(0, 2) == 0) sequence.Call(Tell("!"));
            if (_chance.Int(0, 3) == 0) sequence.CallAt(Time(), Tell("?"));
        }
        constexpr Ease eases[] = {Ease::Linear, Ease::Linear, Ease::InQuad, Ease::InOutSine};
        sequence.Ease(eases[_chance.Int(0, 4)]);
        if (_chance.Int(0, 3) == 0) sequence.Delay(Time());
        if (_chance.Int(0, 3) == 0) {
            sequence.Loops(_chance.Int(2, 4), _chance.Int(0, 2) == 0 ? Loop::Yoyo : Loop::Restart);
        }
        _made.push_back(sequence);
        return sequence.OnComplete(Tell("C")).OnKill(TellKill("K"));
    }
    std::string Log;                   // each callback with all numbers as it saw them
    bool KillsAround = false;          // callbacks kill any of the tweens, in any way
    std::map<std::string, int> Kills;  // how often each tween's kill callback ran

private:
    Tween Leaf(Number& number) {
        Tween tween = To(number, &Number::X, static_cast<float>(_chance.Int(0, 10)), Time());
        if (_chance.Int(0, 4) == 0) tween.Delay(Time());
        _made.push_back(tween);
        return tween.OnComplete(Tell("c")).OnKill(TellKill("k"));
    }
    float Time() { return _chance.Int(0, 8) == 0 ? 0 : _chance.Range(0.05f, 1.1f); }
    std::function<void()> Tell(const char* what) {
        return [this, name = what + std::to_string(++_names)] {
            Log += name;
            for (const Number& number : _numbers) Log += Format(" {0:0.0}", number.X + 0.013f);
            Log += "\n";
            if (!KillsAround || _chance.Int(0, 8) > 0) return;
            const auto which = static_cast<std::size_t>(_chance.Int(0, static_cast<int>(_made.size())));
            Kill(_made[which], _chance.Int(0, 2) == 0 ? Finish::Complete : Finish::None);
        };
    }
    std::function<void()> TellKill(const char* what) {
        int& count = Kills[what + std::to_string(_names + 1)];
        return [&count, tell = Tell(what)] { ++count, tell(); };
    }

    RandomSource _chance;
    Number _owner;
    std::deque<Number> _numbers;
    std::vector<Tween> _made;
    int _names = 0;
};

TEST(Tweens, TellTheSameStoryAtAnyFrameRate) {
    for (std::uint64_t seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        std::string first;
        for (const double frame : {1.0 / 60, 0.1, 1000.0}) {
            TestApp app;
            RandomTimeline random(seed);
            Sequence sequence = random.Make(2);
            for (int i = 0; sequence.Active() && i < 100'000; ++i) app.Step(frame);
            ASSERT_FALSE(sequence.Active());
            if (first.empty()) first = random.Log;
            ASSERT_EQ(first, random.Log) << "frames of " << frame;
        }
    }
}

TEST(Tweens, EndOnceWhateverTheirCallbacksKill) {
    for (std::uint64_t seed = 1; seed <= 100; ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        TestApp app;
        RandomTimeline random(seed);
        random.KillsAround = true;
        Sequence sequence = random.Make(2);
        for (int i = 0; sequence.Active() && i < 100'000; ++i) app.Step(0.1);
        EXPECT_FALSE(sequence.Active());
        for (const auto& [name, count] : random.Kills) EXPECT_EQ(count, 1) << name << "\n" << random.Log;
    }
}

}  // namespace
}  // namespace engine
