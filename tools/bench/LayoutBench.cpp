#include "engine/debug/TestApp.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LayoutPass.h"
#include "engine/layout/RowColumn.h"
#include "engine/scene/Scenes.h"
#include "tools/bench/Benches.h"

namespace tools {

/// A column of 1,000 rows with 4 cells each: everything active is laid out in every frame.
void BenchLayout() {
    engine::TestApp app;
    engine::Node& list = engine::Scenes().Top().Add("list");
    list.Add<engine::Column>();
    engine::RectOf(list).SetSize({300, 10000});
    for (int i = 0; i < 1000; ++i) {
        engine::Node& row = list.Add("row");
        row.Add<engine::Row>();
        for (int k = 0; k < 4; ++k) row.Add("cell").Add<engine::LayoutElement>().Preferred = {75, 10};
    }
    const double seconds = SecondsOf([&] { engine::LayOutNow(engine::RectOf(list)); }, 10);
    Figure("layout_5001_nodes", seconds * 1e3, "ms");
}

}  // namespace tools
