#pragma once

#include "banners/cards/CardList.h"
#include "banners/carousel/Banner.h"
#include "banners/carousel/BannerCarousel.h"
#include "events/core/ui/AvatarBadge.h"
#include "gallery/events/SampleEvent.h"
#include "gallery/ui/GalleryParts.h"
#include "ui/windows/WindowsManager.h"

#include <memory>
#include <vector>

namespace gallery {

/// Every banner, popup and card of live events, with invented events and without a server:
///   ./play --open events_gallery
/// The buttons in the first row choose the event, the others open its parts.
class EventsGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    struct Sample {
        const events::EventTypeInfo& Kind;
        std::unique_ptr<SampleEvent> Content;
    };

    void AddPopups();
    void Choose(const Sample& sample);
    void ShowBanners();
    void ShowCards();
    events::EventFace Face() const;

    engine::Ref<banners::BannerCarousel> _carousel;
    engine::Ref<banners::CardList> _list;
    engine::Ref<ui::WindowsManager> _windows;
    engine::Ref<GalleryButtons> _buttons;
    engine::Ref<events::AvatarBadge> _badge;

    std::vector<Sample> _samples;
    const Sample* _sample = nullptr;
    std::vector<std::unique_ptr<banners::Banner>> _banners;
};

}  // namespace gallery
