#pragma once

#include <array>
#include <deque>
#include <functional>
#include <limits>
#include <mutex>
#include <string>
#include <utility>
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

/// For how many seconds somebody has nothing to do unless something else happens: 0 asks for the next frame.
using Rest = std::function<double()>;
/// Of those who only follow what others do in a frame.
inline constexpr double Forever = std::numeric_limits<double>::infinity();
inline double Follows() {
    return Forever;
}

class FrameLoop {
public:
    /// Parts of one step run in the order in which they were attached. One without a rest wants every frame.
    void Attach(Step step, std::string name, std::function<void()> part, Rest rest = {});
    /// Before all parts that the step has now.
    void AttachFirst(Step step, std::string name, std::function<void()> part, Rest rest = {});
    /// Runs a whole frame that lasts so many seconds.
    void Run(double seconds, bool isDrawn);
    /// Draws once more without moving time: for pictures of frames that weren't drawn.
    void DrawNow();
    Step Current() const { return _current; }

    /// The shortest rest of all parts. No frame is needed before it is over, or somebody wakes the loop.
    double RestsFor() const;
    /// Each part that rests for less than so many seconds, with its own rest.
    std::vector<std::pair<std::string, double>> Awake(double seconds) const;
    /// Something happened that a frame must look at. For any thread.
    void Wake();
    /// Who sleeps between two frames says here how it is woken.
    void SetWaker(std::function<void()> wake);

private:
    struct Part {
        std::string Name;
        std::function<void()> Run;
        engine::Rest Rest;

        double RestsFor() const;
    };
    void RunStep(Step step);

    // A part may attach more, and must not move meanwhile.
    std::array<std::deque<Part>, static_cast<std::size_t>(Step::Count)> _parts;
    Step _current = Step::Free;
    std::mutex _wakerLock;
    std::function<void()> _waker;
};

FrameLoop& Frames();

}  // namespace engine
