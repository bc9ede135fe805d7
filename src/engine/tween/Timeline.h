#pragma once

#include "engine/tween/Motion.h"

namespace engine {

/// The parts and calls of a sequence, in the order of their starts. If a frame passes several of them, each
/// gets its own step. So results don't depend on the frame rate.
class Timeline final : public Motion {
public:
    double Reference = 0;  // the time at which joined parts start

    void Add(double time, std::shared_ptr<Motion> part);
    void Add(double time, std::function<void()> call);

    void Rewind() override;
    double NextStop(double limit) const override;
    std::vector<std::shared_ptr<Motion>> Parts() const override;

private:
    struct Item {
        double Start = 0;
        std::shared_ptr<Motion> Part;  // none for a call
        std::function<void()> Call;
        enum { Before, During, After } State = Before;

        double End() const { return Part ? Start + Part->Total() : Start; }
        bool HasEnded(double place) const { return End() <= place + Hair; }
    };

    void Insert(Item item);
    void Begin() override {}
    void MoveTo(Place place, Way way) override;
    double RestInPass() const override;

    // Converts a time in a repetition to a place on the timeline, by the ease.
    double Bent(int pass, double time) const;
    double NextItemStop(double limit) const;
    void MoveParts(double to, Way way);
    void Forward(double to, Way way);
    void End(Item& item, Way way);
    void Backward(double to);
    void Undo();  // sets all parts back to before their start

    std::vector<Item> _items;
    int _pass = 0;
    double _place = 0;  // the current place on the timeline
};

}  // namespace engine
