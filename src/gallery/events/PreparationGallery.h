#pragma once

#include "banners/cards/CardList.h"
#include "events/preparation/PreparationScreen.h"
#include "gallery/events/SampleEvent.h"
#include "ui/windows/WindowsManager.h"

#include <optional>

namespace gallery {

/// A preparation event on made-up progress, without a server. Each tap on Play wins a level and shows the
/// event's card, as the win screen does:
///   ./play --open preparation_gallery
class PreparationGallery final : public engine::Component {
public:
    struct Step {
        void Fields(engine::Visitor& visit);
        std::int32_t Levels = 1;
        std::vector<std::uint32_t> Show;
    };
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    void Open();
    void Win();
    void ShowCard();
    void Restart();

    engine::Ref<ui::WindowsManager> _windows;
    engine::Ref<banners::CardList> _cards;
    std::vector<Step> _steps;
    events::preparation::FieldState _state;
    std::optional<SampleEvent> _event;
};

}  // namespace gallery
