#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"
#include "engine/scene/Template.h"

#include <array>
#include <memory>

namespace tournaments {

enum class PromoForm { None, Default, DefaultWithCloseButton, Gradient, GradientWithCloseButton };
engine::InCamelCase Names(PromoForm);

/// How a tournament invites the player: "promo.xml" in its package.
struct PromoLook {
    void Fields(engine::Visitor& visit) { VISIT(Form, Content); }

    /// A plain card with its title on top and a countdown, or the tournament's colors all over.
    PromoForm Form = PromoForm::GradientWithCloseButton;
    std::shared_ptr<const engine::Template> Content;  // none: its banner's picture
};

}  // namespace tournaments
