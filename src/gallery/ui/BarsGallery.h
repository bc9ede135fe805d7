#pragma once

#include "ui/kit/NavBarController.h"

namespace gallery {

/// Navigation bars with every button there is. A tapped one shows its name: ./play --open bars_gallery
class BarsGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;

private:
    engine::Ref<engine::Node> _bars;
    std::shared_ptr<const engine::Template> _bar;
};

}  // namespace gallery
