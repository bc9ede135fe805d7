#pragma once

#include "engine/draw/Sprite.h"
#include "gallery/ui/GalleryParts.h"
#include "ui/popups/ContentPopup.h"

#include <memory>
#include <string>
#include <vector>

namespace gallery {

/// All popups that features fill, each behind a button, and a picture that flies away while this window
/// closes. The template contains their texts and pictures, as a feature's package would.
class PopupsGallery final : public ui::AbstractWindowViewController {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "popups_gallery"; }

protected:
    void OnInit() override;
    void OnEscape() override { Manager().Back(); }  // also if it is the only window, above a gallery

private:
    enum class Kind { Promo, Reward, Finish, Flight };
    friend constexpr auto Names(Kind) {
        return std::array{engine::Named{Kind::Promo, "promo"},
            engine::Named{Kind::Reward, "reward"},
            engine::Named{Kind::Finish, "finish"},
            engine::Named{Kind::Flight, "flight"}};
    }
    struct Prize {
        std::shared_ptr<const engine::Sprite> Picture;  // null if it couldn't be loaded
        std::string Count, Title, Text;
        void Fields(engine::Visitor& visit);
    };
    struct Sample {
        std::string Name;
        PopupsGallery::Kind Kind = PopupsGallery::Kind::Promo;
        std::string Title, Text, Next, Button, Second, Over;
        std::shared_ptr<const engine::Template> Content;
        std::vector<ui::GradientStop> Gradient;
        std::vector<Prize> Prizes;
        float Hours = 0;  // hours until the countdown's end
        bool HasCross = false;
        void Fields(engine::Visitor& visit);
    };
    void Open(const Sample& sample);
    void OpenReward(const Sample& sample, ui::ContentPopupData popup);
    void FlyAway();

    std::vector<Sample> _samples;
    engine::Ref<GalleryButtons> _list;
    engine::Ref<engine::Node> _star;
    std::shared_ptr<core::FeatureContent> _package;
};

}  // namespace gallery
