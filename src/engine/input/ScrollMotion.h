#pragma once

namespace engine {

/// How scrolled content moves along one axis, in units and seconds. `At` is the content's lower edge; it
/// belongs between `Low` and `High`, which are equal when everything fits.
/// Results don't depend on how time is cut into frames.
struct ScrollMotion {
    float At = 0;
    float Velocity = 0;
    float Low = 0;
    float High = 0;

    float End() const;  // the nearest place where it belongs
    float Overrun() const { return At - End(); }

    /// Loses speed evenly; at an end it is caught by a spring.
    void CoastElastic(float seconds);
    /// The same, but it stops dead at an end.
    void CoastClamped(float seconds);

    /// A finger that wants the content there sees it here: beyond an end it lags behind more and more.
    float Pulled(float wanted, float view) const;
    /// Back from what is seen to what the finger wants.
    float Unpulled(float shown, float view) const;

private:
    void Glide(float seconds);
    void Spring(float seconds);
};

}  // namespace engine
