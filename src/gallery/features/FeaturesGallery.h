#pragma once

#include "banners/cards/CardList.h"
#include "banners/carousel/BannerCarousel.h"
#include "gallery/features/Showcase.h"
#include "gallery/ui/GalleryParts.h"
#include "ui/windows/WindowsManager.h"

#include <optional>

namespace gallery {

/// Banners, cards and popups as features would bring them, on made-up records and without a server:
///   ./play --open features_gallery
/// The upper buttons show one, two, all or any banners. The others show cards, messages over the board, and
/// popups, and change the theme.
class FeaturesGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    void ShowBanners(std::size_t count);
    void MixBanners();
    void ShowCards();

    engine::Ref<banners::BannerCarousel> _carousel;
    engine::Ref<banners::CardList> _list;
    engine::Ref<ui::WindowsManager> _windows;
    engine::Ref<engine::Node> _page;
    engine::Ref<GalleryButtons> _buttons;
    std::shared_ptr<const ShowcaseSettings> _settings;

    std::optional<Showcase> _features;
};

}  // namespace gallery
