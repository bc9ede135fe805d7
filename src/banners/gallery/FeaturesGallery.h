#pragma once

#include "banners/cards/CardList.h"
#include "banners/carousel/BannerCarousel.h"
#include "core/container/ProjectContext.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/WindowsManager.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace banners {

/// Banners, cards and popups as features would bring them, on made-up records and without a server:
///   ./play --open features_gallery
/// Its buttons show one, two or all banners, let them come and go all at once, and turn the day into evening.
class FeaturesGallery final : public engine::Component {
public:
    static void Fields(FeaturesGallery& self, engine::Visitor& visit);

    void OnStart() override;

private:
    struct Sample {
        static void Fields(Sample& self, engine::Visitor& visit);
        std::shared_ptr<const core::FeatureContent> Content() const;

        int Priority = 0;
        std::string TitleKey, TextKey, ButtonKey;
        float Hours = 0;  // until its end; 0: it has none
        std::shared_ptr<const engine::Template> Template;
        std::shared_ptr<const engine::Sprite> Picture;
        std::map<std::string, engine::Color, std::less<>> Day, Evening;
    };

    void AddButton(const std::string& text, std::function<void()> action);
    void AddBanner(const Sample& sample);
    WidgetData CardOf(const Sample& sample) const;
    void ShowBanners(std::size_t count);
    void MixBanners();
    void ShowCards();

    engine::Ref<BannerCarousel> _carousel;
    engine::Ref<CardList> _list;
    engine::Ref<ui::WindowsManager> _windows;
    engine::Ref<engine::Node> _buttons;
    std::shared_ptr<const engine::Template> _button;
    std::vector<Sample> _banners, _cards;

    std::vector<std::unique_ptr<Banner>> _shown;
};

/// What the gallery needs in place of the whole game.
class FeaturesGalleryServices final : public core::ProjectContext {
private:
    void InitContainer(core::ContextBase& services) override;
};

}  // namespace banners
