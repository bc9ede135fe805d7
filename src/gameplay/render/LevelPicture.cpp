#include "gameplay/render/LevelPicture.h"

#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Clone.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/render/ArrowRendererView.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <utility>

namespace gameplay {

using engine::Vec2;

namespace {

constexpr float Margin = 0.5f;  // the free space around the field, in dots: half an arrow's head
// The most pixels that all kept pictures of levels have together: enough for two months of a calendar, or for
// the last won boards.
constexpr int MostKept = 1'200'000;

struct Kept {
    LevelData Level;
    int Width, Height;  // the picture's size in pixels
    std::shared_ptr<engine::RenderTexture> Picture;
};
struct Album {
    std::deque<Kept> Pictures;
};

void Take(const LevelData& level, Vec2 shape, const std::shared_ptr<engine::RenderTexture>& picture) {
    engine::Node& studio = engine::Scenes().Top().Add("level_picture");

    // The arrows look as they do on the board.
    const auto board = engine::FindTemplate("game/board");
    engine::Node& arrows = engine::Clone(*board->Root().Find("content/arrows"), &studio);
    const ReleaseRules rules(level);
    const auto width = static_cast<float>(rules.Width()), height = static_cast<float>(rules.Height());
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        std::vector<Vec2> corners;
        for (const GridIndex dot : rules.Dots(i)) {
            corners.push_back(
                {static_cast<float>(dot.X) - (width - 1) / 2, (height - 1) / 2 - static_cast<float>(dot.Y)});
        }
        if (corners.size() < 2) continue;
        const auto arrow = std::make_shared<ArrowModel>(i, std::move(corners));
        arrow->Color = engine::Color::White();
        arrows.Get<ArrowRendererView>()->AddArrow(arrow);
    }
    arrows.Get<ArrowRendererView>()->Rebuild();

    auto& camera = studio.Add<engine::Camera>();
    camera.HalfHeight = std::max(height / 2 + Margin, (width / 2 + Margin) * shape.Y / shape.X);
    camera.Target = picture;
    camera.RenderNow(studio);
    engine::Destroy(studio);
}

std::shared_ptr<engine::RenderTexture> PictureOf(const LevelData& level, Vec2 size) {
    auto& pictures = engine::Singleton<Album>().Pictures;
    const int width = static_cast<int>(std::ceil(size.X)), height = static_cast<int>(std::ceil(size.Y));
    const auto known = std::ranges::find_if(pictures, [&](const Kept& kept) {
        return kept.Width == width && kept.Height == height && kept.Level.Arrows == level.Arrows &&
               kept.Level.FieldWidth == level.FieldWidth && kept.Level.FieldHeight == level.FieldHeight;
    });
    if (known != pictures.end()) return known->Picture;
    auto picture = engine::RenderTexture::Make(width, height);
    Take(level, size, picture);
    pictures.push_back({level, width, height, picture});
    const auto pixelsOf = [](const Kept& kept) { return kept.Width * kept.Height; };
    int pixels = 0;
    for (const Kept& kept : pictures) pixels += pixelsOf(kept);
    while (pixels > MostKept && pictures.size() > 1) {
        pixels -= pixelsOf(pictures.front());
        pictures.pop_front();
    }
    return picture;
}

}  // namespace

void LevelPicture::Show(LevelData level) {
    _level = std::move(level);
    Draw();
}

void LevelPicture::Draw() {
    const Vec2 size = engine::RectOf(GetNode()).Size() * engine::Device().Scale();
    if (_level.Arrows.empty() || size.X < 1 || size.Y < 1) return;
    Get<engine::TextureImage>()->SetTexture(PictureOf(_level, size));
}

}  // namespace gameplay
