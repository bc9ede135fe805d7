#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Material.h"
#include "engine/tween/Sequence.h"
#include "events/preparation/field/FieldLayout.h"

#include <functional>
#include <memory>

namespace events::preparation {

/// A thing on the field, and how it comes and goes. Its movements are parts of a longer show: whoever asks
/// for one puts it into its own timeline.
class FieldThing final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Init(const FieldItem& item);
    const FieldItem& Item() const { return *_item; }
    engine::Image& Picture() const { return *_picture; }
    /// It is a light itself: it goes on and off without a jump.
    bool Shines() const { return _item->Animation == AnimationType::Lighting; }

    /// As it stands when nothing moves.
    void Place(const FieldLook& look, const FieldLayout& layout, engine::Vec2 screen);
    void Rest(std::shared_ptr<const engine::Material> light);

    /// `light` gives the one that falls on it then. `effect` is its sparkle.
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

    const FieldItem* _item = nullptr;  // the field's look has it
    engine::Ref<engine::Image> _picture;
    std::shared_ptr<engine::Material> _flash;
};

}  // namespace events::preparation
