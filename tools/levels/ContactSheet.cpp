#include "tools/levels/ContactSheet.h"

#include "engine/base/Format.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/device/Device.h"
#include "engine/draw/Image.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/text/Label.h"
#include "gameplay/render/LevelPicture.h"
#include "shell/startup/AllTypes.h"
#include "tools/levels/Measures.h"
#include "tools/pictures/Grid.h"

#include <algorithm>

namespace tools {

namespace {

constexpr int LevelsInARow = 7;
// The height of a row of levels, and of the space below it, in units. The phone's home bar lies in this
// space.
constexpr int Height = 185, Below = 30;

constexpr auto Cell = R"(
<Node><Rect size='0 0'/>
  <Node name='picture'><Rect anchors='0 0 1 1' pos='0 -10' size='-12 -32'/><TextureImage color='#141414'/>
    <LevelPicture/></Node>
  <Node name='number'><Rect anchors='0 1 1 1' pivot='0.5 1' size='-12 22'/>
    <Label size='13' color='#141414' align='left|middle'/></Node>
  <Node name='difficulty'><Rect anchors='0 1 1 1' pivot='0.5 1' size='-12 22'/>
    <Label size='10' color='#8C8C8C' align='right|middle'/></Node>
</Node>)";

}  // namespace

std::string DrawContactSheet(std::span<const gameplay::LevelData> levels) {
    engine::TestApp app({.IsLandscape = true});
    shell::RegisterAllTypes();
    const auto cell = engine::ReadTemplate(Cell, "cell");
    engine::Node& screen = engine::Scenes().Top().Add("screen");
    screen.Add<engine::CanvasScaler>();
    screen.Add<engine::Image>();
    std::vector<engine::Pixels> rows;
    while (!levels.empty()) {
        const auto row = levels.first(std::min<std::size_t>(levels.size(), LevelsInARow));
        levels = levels.subspan(row.size());
        for (float place = 0; const gameplay::LevelData& level : row) {
            engine::Node& node = engine::Instantiate(**cell, &screen);
            engine::RectOf(node).Anchors = {{place / LevelsInARow, 0}, {(place + 1) / LevelsInARow, 0}};
            engine::RectOf(node).Pivot = {0.5f, 0};
            engine::RectOf(node).Pos.Y = Below;
            engine::RectOf(node).SetHeight(Height);
            node.Find("number")->Get<engine::Label>()->Text = std::to_string(level.Id);
            node.Find("difficulty")->Get<engine::Label>()->Text =
                engine::Format("{0:0.0}", Measure(level).Difficulty);
            node.Below<gameplay::LevelPicture>()->Show(level);
            ++place;
        }
        app.Step();
        const engine::Pixels shown = engine::TakeScreenshot();
        const int unit = static_cast<int>(engine::Device().Scale());
        rows.push_back(shown.Part(0, Below * unit, shown.Width, Height * unit).Shrunk(2 * Height));
        while (!screen.Children().empty()) engine::Destroy(*screen.Children().back());
    }
    return engine::ToPng(Grid(rows, 1));
}

}  // namespace tools
