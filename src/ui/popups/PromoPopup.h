#pragma once

#include "ui/popups/ContentPopup.h"

#include <vector>

namespace ui {

struct PromoPopupData {
    ContentPopupData Popup;
    /// What the panel is painted with, from the bottom. None: a plain card, with its title on top. On a
    /// gradient the content comes first, from edge to edge.
    std::vector<GradientStop> Gradient = {};
    float GradientAngle = 0;
    /// Drawn behind all else on the panel, in the middle and as high as the popup.
    std::shared_ptr<const engine::Template> Background = {};
};

/// Announces something and invites the player in:
///   windows.Open<PromoPopup>({.Popup = {.ScreenId = "ev_promo",
///                                       .TitleKey = "um_map_simple_promo_title",
///                                       .Content = package.Get<engine::Template>("promo"),
///                                       .Button = {"um_map_simple_play", [this] { OpenScreen(); }},
///                                       .Cross = Callback()}},
///       {.IsPopup = true});
class PromoPopup final : public InTurn<PromoPopup, ContentPopup, PromoPopupData> {
protected:
    void Take(PromoPopupData data) override;

private:
    engine::Ref<engine::Node> _background;
};

}  // namespace ui
