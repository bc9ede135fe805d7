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
    float KeptPerSecond = 0.135f;  // the share of the speed that is left after a second

    float End() const;  // the nearest place between `Low` and `High`

    /// Moves the content on without a finger, slower and slower. Beyond an end, a spring pulls it back.
    void CoastElastic(float seconds);
    /// Moves the content on without a finger, slower and slower. It stops at an end.
    void CoastClamped(float seconds);

    /// The place where content is shown if the finger pulls it to `wanted`. The further that is beyond an
    /// end, the more the content lags behind the finger.
    float Pulled(float wanted, float view) const;
    /// The opposite of `Pulled`: the place to which the finger pulls if the content is shown at `shown`.
    float Unpulled(float shown, float view) const;

private:
    float Overrun() const { return At - End(); }
    float Loss() const;
    float TimeToGlide(float distance, float seconds) const;
    void Glide(float seconds);
    void Spring(float seconds);
};

}  // namespace engine
