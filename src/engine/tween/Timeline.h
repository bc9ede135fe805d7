#pragma once

#include "engine/tween/Motion.h"

namespace engine {

/// What a sequence runs: parts and calls in the order of their starts. A step that passes several of them
/// stops at each, so results don't depend on the frame rate.
class Timeline final : public Motion {
public:
    double Reference = 0;  // where joined parts start

    void Add(double time, std::shared_ptr<Motion> part);
    void Add(double time, std::function<void()> call);

    void Rewind() override;
    double NextStop(double limit) const override;
    std::vector<std::shared_ptr<Motion>> Parts() const override;

private:
    struct Item {
        double Start = 0;
        std::shared_ptr<Motion> Part;  // none: a call
        std::function<void()> Call;
        enum { Before, During, After } State = Before;

        double End() const { return Part ? Start + Part->Total() : Start; }
        bool HasEnded(double place) const { return End() <= place + Hair; }
    };

    void Insert(Item item);
    void Begin() override {}
    void MoveTo(Place place, Way way) override;
    double RestInPass() const override;

    // The place on the timeline at a time of the pass, which the ease bends.
    double Bent(int pass, double time) const;
    double NextItemStop(double limit) const;
    void MoveParts(double to, Way way);
    void Forward(double to, Way way);
    void End(Item& item, Way way);
    void Backward(double to);
    void Undo();  // all parts, to before the timeline's start

    std::vector<Item> _items;
    int _pass = 0;
    double _place = 0;  // on the timeline
};

}  // namespace engine
