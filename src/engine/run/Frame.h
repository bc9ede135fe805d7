#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

namespace engine {

/// What happens in a frame, in this order. Each folder attaches its part when it starts.
enum class Step {
    Begin,       // platform events, posted calls, a requested scene load
    Start,       // OnStart of new components
    Pointers,    // pointer notifications
    Frame,       // OnFrame
    Routines,    // routines that are due
    Tweens,      // all moving values
    Late,        // scroll views, then OnLate, then OnStart of what became effective since
    Layout,      // places and sizes, with OnResized
    Cameras,     // cameras into textures; only in frames that are drawn
    Canvases,    // the interface to the screen; only in frames that are drawn
    EndOfFrame,  // routines that waited for it
    Free,        // memory of destroyed objects
    Count
};

class FrameLoop {
public:
    /// Parts of one step run in the order in which they were attached.
    void Attach(Step step, std::string name, std::function<void()> part);
    /// Before all parts that the step has now.
    void AttachFirst(Step step, std::string name, std::function<void()> part);
    /// Runs a whole frame that lasts so many seconds.
    void Run(double seconds, bool isDrawn);
    /// Draws once more without moving time: for pictures of frames that weren't drawn.
    void DrawNow();
    Step Current() const { return _current; }

private:
    struct Part {
        std::string Name;
        std::function<void()> Run;
    };
    void RunStep(Step step);

    std::array<std::vector<Part>, static_cast<std::size_t>(Step::Count)> _parts;
    Step _current = Step::Free;
};

FrameLoop& Frames();

}  // namespace engine
