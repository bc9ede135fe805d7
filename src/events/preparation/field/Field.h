#pragma once

#include "engine/draw/Particles.h"
#include "engine/scene/Template.h"
#include "events/preparation/field/FieldThing.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

namespace events::preparation {

/// The picture that fills step by step: its background, the things on it, and the light.
class Field final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows exactly these things and lights.
    void Show(std::shared_ptr<const FieldLook> look, const std::vector<std::uint32_t>& ids);

    /// Reads the pictures of these things before they come, because large ones take long.
    void Prepare(const std::vector<std::uint32_t>& ids) { ThingsOf(ids); }

    /// The animation of a step. The field's state changes at once, so the next step can be added before this
    /// one is shown.
    engine::Sequence Change(const std::vector<std::uint32_t>& hide, const std::vector<std::uint32_t>& show);
    /// Hides these things and lights without an animation.
    void Hide(const std::vector<std::uint32_t>& ids);

    /// Whether the field is dark, so that texts over it must be light.
    bool IsDark() const;

    void OnResized() override;

private:
    using Material = std::shared_ptr<engine::Material>;

    void LayOut();
    std::vector<FieldThing*> ThingsOf(const std::vector<std::uint32_t>& ids);
    void Sort();
    std::function<void()> Sparkle(FieldThing& thing, std::size_t number);

    const FieldLight* Light() const;  // the highest light that is on
    std::shared_ptr<const engine::Material> LightOn(const FieldItem& item, const FieldLight* light) const;
    void ApplyLight();
    engine::Sequence ChangeLight(const FieldLight* light);

    engine::Ref<engine::Image> _center, _left, _right;
    engine::Ref<engine::Node> _place;  // holds the things; as large as the background's middle part
    std::shared_ptr<const engine::Template> _thing, _sparkle;
    engine::Ref<engine::Particles> _glow;

    std::shared_ptr<const FieldLook> _look;
    FieldLayout _layout;
    std::map<std::uint32_t, engine::Ref<FieldThing>> _things;
    std::vector<const FieldLight*> _lights;  // lights that are on
    Material _lit;                           // for the background and all things that the light reaches
    std::vector<engine::Ref<engine::Particles>>
        _sparkles;  // sparks over things that just came; kept for the next ones
};

}  // namespace events::preparation
