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

/// What a banner is. Times and texts that change belong into `Fill`.
struct BannerData {
    QuellWidgetId Id = {};
    /// The smallest stands first: the daily challenge has 1, tournaments 2, live events 3.
    int OrderPriority = 0;
    /// Among equals the one that began first comes first.
    std::optional<engine::Date> StartDate = {};
    /// For a banner whose first visit is worth telling. False: it comes alone, after the others, and the
    /// carousel goes to it; several new ones come with the others. The feature stores that it was seen, see
    /// `Banner::FocusChanged`; later menus of the same run know by themselves. None: all visits are alike.
    std::optional<bool> WasShownBefore = {};

    /// Starts from `banners/frame`, see BannerFrame.
    std::shared_ptr<const engine::Template> Template = {};
    /// The feature's own texts, colors and sounds.
    std::shared_ptr<const core::FeatureContent> Feature = {};
    /// Each menu makes a new one and has it filled before it is seen.
    std::function<void(BannerFrame&)> Fill = {};
    /// On the whole banner. The click has sounded.
    ui::Callback Click = {};
};

/// One banner in the menu's carousel. A feature holds it, says whether it is wanted, and needs to know
/// nothing about menus: each new one shows what is wanted then.
///
///     banners::Banner _banner{{.OrderPriority = 1, .Template = …, .Fill = …, .Click = …}};
///     services::Feature _game;  // the last member, as ever
///
///     _game.AddTo<banners::BannersProviderController>(_banner);
///     _banner.Show();
///
/// The newest wish wins, however fast they come. Each call reports its end exactly once: when the banner
/// stands or has gone; as soon as a newer wish takes its place; when the banner or the menu ends. While there
/// is no menu, that is at once.
class Banner final : public engine::Tracked {
public:
    explicit Banner(BannerData data);
    ~Banner() override;  // it leaves the carousel at once

    void Show(bool isAnimated = true, ui::Callback onDone = {});
    void Hide(bool isAnimated = true, ui::Callback onDone = {});
    /// Whatever it does in the carousel is done at once.
    void Finish();
    /// Its numbers or texts are others now: `Fill` runs again, if a menu shows it.
    void Refresh();

    bool IsWanted() const { return _isWanted; }
    /// At least half of it is in sight, and the menu takes input.
    bool HasFocus() const { return _hasFocus; }
    engine::Event<bool> FocusChanged;

    const BannerData& Data() const { return _data; }

private:
    friend class BannerCarousel;

    void Want(bool isWanted, bool isAnimated, ui::Callback onDone);
    void Report();  // to whoever waits for the newest wish
    void Join(BannerCarousel& carousel);
    void Leave();  // the menu has gone, or the banner is none of its any more
    void SetFocus(bool hasFocus);

    BannerData _data;
    bool _isWanted = false;
    bool _isAnimated = true;
    ui::Callback _onDone;
    int _wishes = 0;  // so far
    int _turn = 0;    // of the newest one, among those to all banners of the menu
    bool _wasSeen = false;
    bool _hasFocus = false;
    engine::Ref<BannerCarousel> _carousel;  // none: no menu is there
};

}  // namespace banners
