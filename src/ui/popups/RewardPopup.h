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

/// A page of the popup, which shows one reward: an award, an avatar or an amount. The picture may arrive late
/// or be missing.
class RewardPage final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void ShowPicture(
        std::shared_ptr<const engine::Sprite> picture, const engine::ColorKey& tintKey = "white"_color);
    /// Shows the feature's own template instead of a picture. The template is as large as the page and has
    /// its own animation.
    engine::Node& ShowOwn(const engine::Template& own);
    /// Lets particles fly out from behind the reward. `ShowPicture` does this by itself.
    void Celebrate() { _burst->Play(); }
    /// Shows a sign instead of a picture that couldn't be loaded.
    void ShowMissing();
    /// Shows a text such as "+3" on a badge beside the picture. Empty: no badge.
    void ShowCount(const std::string& count);

private:
    engine::Ref<engine::Image> _picture, _missing;
    engine::Ref<engine::Node> _waiting;
    engine::Ref<engine::Particles> _burst;
    engine::Ref<core::LocalizedSdfTextField> _count;
    engine::Tween _growth;
};

struct Reward {
    /// Sets the picture of a page, now or later. Whoever sets it later must keep the page by `Ref`, because
    /// the player may close the popup before.
    std::function<void(RewardPage&)> Show;
    std::string Count = {};
    /// The reward's own texts replace those of the popup while the page is shown.
    engine::TextKey TitleKey = {};
    engine::TextKey TextKey = {};
    std::vector<std::string> TextValues = {};
    Callback Take = {};   // the action of the first button on this page
    Callback Leave = {};  // the action of the second button
};

struct RewardPopupData {
    ContentPopupData Popup;
    std::vector<Reward> Rewards;
    int StartIndex = 0;  // the page that is shown first; the nearest one if there is no such page
    /// The text of the first button while more pages follow. Empty: the button's own text.
    engine::TextKey NextTextKey = {};
    /// The colors behind the pages, from the bottom. Empty: the colors for gifts.
    std::vector<GradientStop> Gradient = {};
    // Called with the new and the last page. Pages count from 0.
    std::function<void(int page, int from)> OnPageTurned = {};
};

/// Shows the player's rewards, with a page for each. The buttons turn the page, and close the popup on the
/// last one. The back key only turns back, so that the player misses nothing.
class RewardPopup final : public InTurn<RewardPopup, ContentPopup, RewardPopupData> {
public:
    void Fields(engine::Visitor& visit);

protected:
    void Take(RewardPopupData data) override;
    void OnInit() override;
    void OnButton() override;
    void OnSecondButton() override;
    void OnEscape() override;

private:
    void GoOn(const Callback& action, const Callback& closing);
    void OnTurned(int page, int from);
    void ShowWords();

    engine::Ref<Pager> _pages;
    engine::Ref<Gradient> _head;
    std::shared_ptr<const engine::Template> _page;
    std::vector<GradientStop> _ownGradient;
    RewardPopupData _data;  // the popup's data without the part `Popup`, which the base class keeps
};

}  // namespace ui
