#pragma once

#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/tween/Tween.h"
#include "ui/kit/Pager.h"
#include "ui/popups/ContentPopup.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ui {

/// One reward on its page: an award, an avatar or a number of something. Its picture may come late, or not at
/// all.
class RewardPage final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void ShowPicture(
        std::shared_ptr<const engine::Sprite> picture, const engine::ColorKey& tintKey = "white"_color);
    /// In its place something of the feature's own, as large as the page, which makes its own entrance.
    engine::Node& ShowOwn(const engine::Template& own);
    /// Around it, in place of the full circle.
    void SetRays(std::shared_ptr<const engine::Sprite> rays) { _rays->SetSprite(std::move(rays)); }
    /// Particles fly out from behind it. A picture does this by itself.
    void Celebrate() { _burst->Play(); }
    /// It couldn't be had.
    void ShowMissing();
    /// "+3" on a badge beside the picture. None: no badge.
    void ShowCount(const std::string& count);

private:
    engine::Ref<engine::Image> _rays, _picture, _missing;
    engine::Ref<engine::Node> _waiting;
    engine::Ref<engine::Particles> _burst;
    engine::Ref<core::LocalizedSdfTextField> _count;
    engine::Tween _growth;
};

struct Reward {
    /// Brings the picture, now or later. Keep the page by `Ref`: the player may be gone before.
    std::function<void(RewardPage&)> Show;
    std::string Count = {};
    /// In place of the popup's own while this page is seen.
    engine::TextKey TitleKey = {};
    engine::TextKey TextKey = {};
    std::vector<std::string> TextValues = {};
    Callback Take = {};   // the first button, on this page
    Callback Leave = {};  // the second one
};

struct RewardPopupData {
    ContentPopupData Popup;
    std::vector<Reward> Rewards;
    /// On the first button, as long as more pages follow. None: always its own text.
    engine::TextKey NextTextKey = {};
    /// Behind the pages, from the bottom. None: that of gifts.
    std::vector<GradientStop> Gradient = {};
    std::function<void(int page, int from)> OnPageTurned = {};  // both count from 0
};

/// Shows what was won, a page for each. The buttons turn the page, and close the popup on the last one; the
/// back key turns back and never closes it, so that nothing is overlooked.
class RewardPopup final : public InTurn<RewardPopup, ContentPopup, RewardPopupData> {
public:
    void Fields(engine::Visitor& visit);

protected:
    void Take(RewardPopupData data) override;
    void OnInit() override;
    void OnButton() override;
    void OnSecondButton() override;
    void OnBackKey() override;

private:
    void GoOn(const Callback& action, const Callback& closing);
    void OnTurned(int page, int from);
    void ShowWords();

    engine::Ref<Pager> _pages;
    engine::Ref<Gradient> _head;
    std::shared_ptr<const engine::Template> _page;
    std::vector<GradientStop> _ownGradient;
    RewardPopupData _data;  // without its `Popup`, which the frame keeps
};

}  // namespace ui
