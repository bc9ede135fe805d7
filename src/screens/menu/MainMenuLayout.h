#pragma once

#include "banners/carousel/BannerCarousel.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace screens {

/// Places the game's logo. Without banners the mark is large and stands above the name. When banners appear,
/// mark and name move into one line, and the arrows in the background make room.
class MainMenuLayout final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Called each time the menu appears: the arrows in the background slide to their places.
    void Arrive();

    void OnStart() override { Arrange(); }
    void OnLate(float) override { Arrange(); }
    void OnResized() override { Arrange(); }

private:
    void Arrange();
    /// Moves an arrow of the background from its usual place to one above or below the logo's mark, as far as
    /// the banners have come in.
    void PutTrack(engine::Rect& track, float fromMark) const;

    engine::Ref<banners::BannerCarousel> _banners;
    engine::Ref<engine::Image> _mark, _edge;  // the mark and its lower edge
    engine::Ref<engine::Label> _name;
    engine::Ref<engine::Rect> _upperTrack, _lowerTrack;
    float _spacing = 11;        // between mark and name when they are in one line
    float _trackDistance = 96;  // between the mark and an arrow of the background when there are banners
    /// The distances of the background's two arrows from the logo's mark, in a window that is wider than
    /// high: one arrow is beside the logo, the other beside the play button.
    engine::Vec2 _tracksBeside{20, -430};
    engine::Tween _arrival;
};

}  // namespace screens
