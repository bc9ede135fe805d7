#pragma once

#include "banners/WidgetId.h"
#include "core/runtime/FeatureScope.h"
#include "engine/base/Date.h"
#include "engine/scene/Template.h"
#include "ui/windows/WindowContract.h"

#include <functional>
#include <memory>
#include <optional>

namespace banners {

class BannerFrame;
class BannerCarousel;

/// What a feature says about its banner. Times and texts that change are set in `Fill`.
struct BannerData {
    QuellWidgetId Id = {};
    /// Banners with smaller numbers are further left: the daily challenge has 1, tournaments 2, live events
    /// 3.
    int OrderPriority = 0;
    /// Among banners with the same priority, the one that began first is further left.
    std::optional<engine::Date> StartDate = {};
    /// False: the player hasn't seen the banner yet. It appears alone after the others, and the carousel
    /// scrolls to it. `Banner::FocusChanged` tells when the player sees it, and the feature must store that
    /// for the next start of the game. None: the banner always appears with the others.
    std::optional<bool> WasShownBefore = {};

    /// The banner's template, which must begin with `banners/frame`, see BannerFrame.
    std::shared_ptr<const engine::Template> Template = {};
    /// The feature's own texts, colors and sounds.
    std::shared_ptr<const core::FeatureContent> Feature = {};
    /// Called each time before the banner appears or leaves, and after `Refresh`.
    std::function<void(BannerFrame&)> Fill = {};
    /// Called after a tap anywhere on the banner and its sound.
    ui::Callback Click = {};
};

/// One banner in the menu's carousel. A feature owns it, and calls Show and Hide at any time, even if there
/// is no menu. Each new menu has the banners that should be shown then.
///
///     banners::Banner _banner{{.OrderPriority = 1, .Template = …, .Fill = …, .Click = …}};
///     services::Feature _game;  // always the last member
///
///     _game.AddTo<banners::BannersProviderController>(_banner);
///     _banner.Show();
///
/// Only the latest call of Show or Hide counts. `onDone` is called exactly once: when the banner is fully
/// shown or hidden, when a newer call replaces this one, or when the banner or the menu is deleted. Without a
/// menu, it is called at once.
class Banner final : public engine::Tracked {
public:
    explicit Banner(BannerData data);
    ~Banner() override;  // removes the banner from the carousel at once

    void Show(bool isAnimated = true, ui::Callback onDone = {});
    void Hide(bool isAnimated = true, ui::Callback onDone = {});
    /// Ends the banner's animation at once. A call of Show or Hide that still waits for its turn is dropped.
    void Finish();
    /// To be called when numbers or texts have changed: calls `Fill` again if the banner is in a menu.
    void Refresh();

    bool IsWanted() const { return _isWanted; }
    /// Whether at least half of the banner is in the carousel's view.
    bool HasFocus() const { return _hasFocus; }
    engine::Event<bool> FocusChanged;

    const BannerData& Data() const { return _data; }

private:
    friend class BannerCarousel;

    void Want(bool isWanted, bool isAnimated, ui::Callback onDone);
    void Report();  // calls `_onDone`
    void Join(BannerCarousel& carousel);
    void Leave();  // the menu was closed, or the banner was taken out of it
    void SetFocus(bool hasFocus);

    BannerData _data;
    bool _isWanted = false;
    bool _isAnimated = true;
    ui::Callback _onDone;
    int _wishes = 0;  // how often Show and Hide were called
    int _turn = 0;    // the place of the last call of Show or Hide among all such calls in the menu
    bool _wasSeen = false;
    bool _hasFocus = false;
    engine::Ref<BannerCarousel> _carousel;  // null if there is no menu
};

}  // namespace banners
