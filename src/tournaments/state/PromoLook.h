#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"
#include "engine/scene/Template.h"

#include <array>
#include <memory>

namespace tournaments {

enum class PromoForm { None, Default, DefaultWithCloseButton, Gradient, GradientWithCloseButton };
constexpr auto Names(PromoForm) {
    using enum PromoForm;
    return std::array{engine::Named{None, "none"},
        engine::Named{Default, "default"},
        engine::Named{DefaultWithCloseButton, "defaultWithCloseButton"},
        engine::Named{Gradient, "gradient"},
        engine::Named{GradientWithCloseButton, "gradientWithCloseButton"}};
}

/// How a tournament invites the player: "promo.xml" in its package.
struct PromoLook {
    static void Fields(PromoLook& self, engine::Visitor& visit) {
        visit("form", self.Form);
        visit("content", self.Content);
    }

    /// A plain card with its title on top and a countdown, or the tournament's colors all over.
    PromoForm Form = PromoForm::GradientWithCloseButton;
    std::shared_ptr<const engine::Template> Content;  // none: its banner's picture
};

}  // namespace tournaments
