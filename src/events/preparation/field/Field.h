#pragma once

#include "engine/draw/Particles.h"
#include "engine/scene/Template.h"
#include "events/preparation/field/FieldThing.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

namespace events::preparation {

/// The picture that fills step by step: its background, the things on it and the light over all.
class Field final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// With these things and lights, and nothing else.
    void Show(std::shared_ptr<const FieldLook> look, const std::vector<std::uint32_t>& ids);

    /// What a step brings and takes. The field knows at once how it will be, so the next step may be asked
    /// for before this one is seen.
    engine::Sequence Change(const std::vector<std::uint32_t>& hide, const std::vector<std::uint32_t>& show);
    /// At once.
    void Hide(const std::vector<std::uint32_t>& ids);

    /// What lies above it is read on a dark ground.
    bool IsDark() const;

    void OnResized() override;

private:
    using Materials = std::shared_ptr<engine::Material>;

    void LayOut();
    std::vector<FieldThing*> ThingsOf(const std::vector<std::uint32_t>& ids);
    void Sort();
    std::function<void()> Sparkle(FieldThing& thing, std::size_t number);

    const FieldLight* Light() const;  // the highest one that is on
    std::shared_ptr<const engine::Material> LightOn(const FieldItem& item) const;
    void ApplyLight();
    engine::Sequence ChangeLight(const FieldLight* light);

    engine::Ref<engine::Image> _center, _left, _right;
    engine::Ref<engine::Node> _place;  // of the things: as large as the middle part
    std::shared_ptr<const engine::Template> _thing, _sparkle;
    engine::Ref<engine::Particles> _glow;

    std::shared_ptr<const FieldLook> _look;
    FieldLayout _layout;
    std::map<std::uint32_t, engine::Ref<FieldThing>> _things;
    std::vector<const FieldLight*> _lights;                 // that are on
    Materials _lit;                                         // what the light falls on wears it
    std::vector<engine::Ref<engine::Particles>> _sparkles;  // used by one step after the other
};

}  // namespace events::preparation
