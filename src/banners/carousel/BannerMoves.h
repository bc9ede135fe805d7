#pragma once

#include "banners/carousel/BannerOrder.h"
#include "banners/carousel/BannerScroll.h"
#include "banners/carousel/Motion.h"

#include <functional>
#include <vector>

namespace banners {

/// How a banner goes to its place. Times are seconds.
struct Pace {
    float Delay = 0;
    float Seconds = 0.4f;
    engine::Curve Ease = MoveCurve;
};

/// How a banner comes or goes, and how the others make room. The first and the last slide past the strip's
/// end; between others they grow and shrink in place.
class BannerMoves {
public:
    /// `settled` is called whenever a banner has come to rest.
    BannerMoves(BannerOrder& order, BannerScroll& scroll, std::function<void()> settled);

    /// The strip goes there if the banner `isSought`.
    void Show(BannerSlot& slot, bool isAnimated, bool isSought);
    void Hide(BannerSlot& slot, bool isAnimated);
    /// At once; the others close the gap. The slot may go then.
    void Remove(BannerSlot& slot);
    /// When the menu opens: all come in together, and the strip stands at its start.
    void ShowTogether(const std::vector<BannerSlot*>& slots, bool isAnimated);

    /// The screen has another width.
    void Refit(const std::vector<BannerSlot*>& all);

    static void Finish(BannerSlot& slot);

private:
    enum class Side { Left, Right };

    void Slide(BannerSlot& slot, Side from, bool isSought);
    void SlideOut(BannerSlot& slot, Side to);
    void Grow(BannerSlot& slot, float delay);
    void Shrink(BannerSlot& slot);
    float ScrollToGap(BannerSlot& slot);

    float PlaceOf(const BannerSlot& slot) const { return _scroll.Layout().Center(*slot.Index); }
    float Beyond(Side side) const;
    void Put(BannerSlot& slot) const;
    void Fit(BannerSlot& slot) const { slot.Box().SetSize(_scroll.Layout().BannerSize()); }
    static void Appear(BannerSlot& slot);
    void Go(BannerSlot& slot);
    /// All that stand, but for that one, go to their places.
    void MakeRoom(const BannerSlot& except, const Pace& pace = {});
    void MoveTo(BannerSlot& slot, float x, const Pace& pace);

    BannerOrder& _order;
    BannerScroll& _scroll;
    std::function<void()> _settled;
};

}  // namespace banners
