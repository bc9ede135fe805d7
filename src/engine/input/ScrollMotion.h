#pragma once

namespace engine {

/// The movement of scrolled content along one axis, in units and seconds. `At` is the place of the content's
/// lower edge. It should lie between `Low` and `High`, which are equal if all content fits. The result
/// doesn't depend on the length of the frames.
struct ScrollMotion {
    float At = 0;
    float Velocity = 0;
    float Low = 0;
    float High = 0;

    float End() const;  // the nearest place between `Low` and `High`
    float Overrun() const { return At - End(); }

    /// Moves the content on and slows it down. Beyond an end, a spring pulls it back.
    void CoastElastic(float seconds);
    /// Moves the content on and slows it down. It stops at an end.
    void CoastClamped(float seconds);

    /// Where the content shows if the finger pulls it to `wanted`. Beyond an end, it lags behind more and
    /// more.
    float Pulled(float wanted, float view) const;
    /// The opposite of `Pulled`: where the finger pulls to if the content shows at `shown`.
    float Unpulled(float shown, float view) const;

private:
    void Glide(float seconds);
    void Spring(float seconds);
};

}  // namespace engine
