#pragma once

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "banners/carousel/Banner.h"
#include "core/container/VInitializeBase.h"
#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "services/features/Feature.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace gallery {

/// The record in assets/gallery/showcase, with the banners, cards and gifts of invented features.
struct ShowcaseSettings {
    struct Sample {
        void Fields(engine::Visitor& visit);

        int Priority = 0;
        std::string Title, Text, Button;  // text keys
        float Hours = 0;                  // hours until the feature ends; 0: it has no end
        std::shared_ptr<const engine::Template> Template;
        std::shared_ptr<const engine::Sprite> Picture;
        std::map<std::string, engine::Color, std::less<>> Day, Evening;  // colors by key
    };
    void Fields(engine::Visitor& visit);

    struct Gift {
        void Fields(engine::Visitor& visit);
        std::shared_ptr<const engine::Sprite> Icon;
        engine::ColorKey IconColorKey = "white"_color;
        int Had = 0, Amount = 0;
        std::string Unit;  // such as "min"; empty for plain numbers
        bool HasVideo = false;
    };
    std::vector<Sample> Banners, Cards;
    std::vector<Gift> Gifts;  // gifts for the win screen, as if each won level had brought them
};

/// Banners and cards of features that don't exist. The gallery shows them alone. This command puts them into
/// the game:
///   ./play --assets assets/gallery/showcase
class Showcase final : public core::VInitializeBase, public banners::IWidgetsProvider {
public:
    explicit Showcase(std::shared_ptr<const ShowcaseSettings> settings);

    const std::vector<std::unique_ptr<banners::Banner>>& Banners() const { return _banners; }
    std::vector<banners::WidgetData> GetWidgetsData(gameplay::GameMode mode) override;

private:
    using Sample = ShowcaseSettings::Sample;

    void OnInitialize() override;
    static std::shared_ptr<const core::FeatureContent> ContentOf(const Sample& sample);

    std::shared_ptr<const ShowcaseSettings> _settings;
    std::vector<std::unique_ptr<banners::Banner>> _banners;
    services::Feature _game;  // the last member, so that it ends before the objects that it offers
};

}  // namespace gallery
