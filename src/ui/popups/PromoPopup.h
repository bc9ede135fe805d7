#pragma once

#include "ui/popups/ContentPopup.h"

#include <vector>

namespace ui {

struct PromoPopupData {
    ContentPopupData Popup;
    /// The colors of the panel, from the bottom. Empty: a plain card with its title on top. On a colored
    /// panel the content comes first and has the full width.
    std::vector<GradientStop> Gradient = {};
    float GradientAngle = 0;
    /// A picture behind everything else on the panel, in the middle and as high as the popup. Without a
    /// content, the title leaves room for it.
    std::shared_ptr<const engine::Template> Background = {};
};

/// Announces something new, with a button that opens it:
///   const auto play = [this] { _windows->OpenNext([this] { OpenScreen(); }); };
///   _windows->Open<PromoPopup>({.Popup = {.ScreenId = "ev_promo",
///                                         .TitleKey = "um_map_simple_promo_title",
///                                         .Content = package.Get<engine::Template>("promo"),
///                                         .Button = {"um_map_simple_play", play},
///                                         .Cross = Callback()}},
///       {.IsPopup = true});
class PromoPopup final : public InTurn<PromoPopup, ContentPopup, PromoPopupData> {
protected:
    void Take(PromoPopupData data) override;

private:
    engine::Ref<engine::Node> _background;
};

}  // namespace ui
