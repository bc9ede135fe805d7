#include "engine/debug/TestApp.h"
#include "engine/run/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "tools/bench/Benches.h"

namespace tools {

void BenchTweens() {
    constexpr int count = 1000;
    engine::TestApp app;
    engine::Node& node = engine::Scenes().Top().Add("node");
    const double plain = SecondsOf([&] { app.Step(); }, 100);
    for (int i = 0; i < count; ++i) {
        engine::Sequence(node).Append(engine::ScaleX(node, 10, 1000)).Join(engine::Rotate(node, 90, 1000));
    }
    const double moving = SecondsOf([&] { app.Step(); }, 100);
    Figure("tweens.sequence", (moving - plain) / count * 1e9, "ns/frame");
    Figure("tweens.make", SecondsOf([&] { Kill(engine::ScaleX(node, 10, 1)); }, 1000) * 1e9, "ns");
}

}  // namespace tools
