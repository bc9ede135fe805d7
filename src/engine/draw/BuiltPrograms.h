#pragma once

#include <string>

namespace engine {

/// Programs as the graphics driver has built them, kept from one start to the next: building the first one
/// takes longer than all else in a first picture.
class BuiltPrograms {
public:
    /// False when this driver hasn't built it from this source yet: the program is as it was.
    static bool Load(unsigned program, const std::string& name, const std::string& source);
    static void Keep(unsigned program, const std::string& name, const std::string& source);
};

}  // namespace engine
