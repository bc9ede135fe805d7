#pragma once

#include "gallery/ui/GalleryParts.h"
#include "ui/effects/RawImageUtils.h"
#include "ui/kit/TooltipView.h"
#include "ui/popups/ToastController.h"
#include "ui/windows/WindowsManager.h"

#include <memory>
#include <string>

namespace gallery {

/// What a feature can show for a moment, each behind a button: a message with ready texts, a few words beside
/// something, a moving scene, and a window of the game in its own form.
///   ./play --open news_gallery
class NewsGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    std::string Text(std::string_view key) const;
    void Greet(bool hasOwnColors);
    void Restyle();

    engine::Ref<GalleryButtons> _list;
    engine::Ref<ui::ToastController> _toast;
    engine::Ref<ui::TooltipView> _tooltip;
    engine::Ref<ui::RawImageUtils> _film;
    engine::Ref<ui::WindowsManager> _windows;
    std::shared_ptr<const engine::Template> _ownNote;
    std::shared_ptr<core::FeatureContent> _package;
};

}  // namespace gallery
