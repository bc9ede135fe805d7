#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Material.h"
#include "engine/tween/Sequence.h"
#include "events/preparation/field/FieldLayout.h"

#include <functional>
#include <memory>

namespace events::preparation {

/// A thing on the field, with its animations. The field joins them to the animation of a whole step.
class FieldThing final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Init(const FieldItem& item);
    const FieldItem& Item() const { return *_item; }
    engine::Image& Picture() const { return *_picture; }
    /// Whether this thing is the picture of a light, which only fades in and out.
    bool Shines() const { return _item->Animation == AnimationType::Lighting; }

    /// Sets the thing's place and size.
    void Place(const FieldLook& look, const FieldLayout& layout, engine::Vec2 screen);
    void Rest(std::shared_ptr<const engine::Material> light);

    /// `Light` returns the thing's material in the present light. `effect` shows sparks over the thing.
    using Light = std::function<std::shared_ptr<const engine::Material>()>;
    engine::Sequence Appear(const Light& light, float delay, std::function<void()> effect);
    engine::Sequence Replace(const Light& light, float delay, std::function<void()> effect);
    engine::Sequence Vanish(float delay, std::function<void()> effect);

private:
    enum class Size { Up, Down };
    engine::Vec2 ScaleOf(Size size) const;
    void Begin();
    engine::Sequence FlashUp(const Light& light, float delay);
    engine::Sequence LightUp();
    engine::Tween Flash(const Light& light, float seconds, bool isBright);

    const FieldItem* _item = nullptr;  // owned by the field's look
    engine::Ref<engine::Image> _picture;
    std::shared_ptr<engine::Material> _flash;
};

}  // namespace events::preparation
