#pragma once

#include "banners/carousel/BannerCarousel.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace screens {

/// Alone, the game's mark stands large above its name. When banners come, both move into one line, and the
/// arrows in the background make room.
class MainMenuLayout final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// The menu appears: the arrows in the background come the last bit of their way.
    void Arrive();

    void OnStart() override { Arrange(); }
    void OnLate(float) override { Arrange(); }

private:
    void Arrange();
    /// Above or below the mark, as far as banners have come.
    void PutTrack(engine::Rect& track, float fromMark) const;

    engine::Ref<banners::BannerCarousel> _banners;
    engine::Ref<engine::Image> _mark, _edge;  // the mark and its lower edge
    engine::Ref<engine::Label> _name;
    engine::Ref<engine::Rect> _upperTrack, _lowerTrack;
    float _spacing = 11;        // between mark and name in one line
    float _trackDistance = 96;  // from the mark, beside banners
    /// The same in a window that is wider than high: beside the logo, and beside the button to play.
    engine::Vec2 _tracksBeside{20, -430};
    engine::Tween _arrival;
};

}  // namespace screens
