#pragma once

#include "engine/data/Files.h"

#include <cstdint>
#include <fstream>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

/// A cache of results that take long to compute and never change, such as drawings and the shapes of letters.
/// It is kept from one start to the next, as one file in the system's cache folder. If the file is lost,
/// damaged, full or from another build, a new one begins: that only costs time. For any thread.
class DerivedThings {
public:
    /// The result that was kept under this name. The name must say all that the result depends on, except the
    /// game's code: another build starts with an empty cache. Callers still check the counts and sizes in the
    /// result.
    std::optional<std::string> Find(const std::string& name);
    /// Keeps a result. `Find` returns it from one of the next frames on.
    void Keep(const std::string& name, std::string_view content);
    /// Whether it's worth computing a result of this size before anybody needs it: nothing is kept under its
    /// name, and there is room for it and for what others need.
    bool HasRoomAhead(const std::string& name, std::size_t size);

private:
    struct Place {
        std::uint64_t At = 0;
        std::uint32_t Size = 0, Sum = 0;
    };
    void Open();
    bool ReadPlaces();
    void BeginAnew();
    void Write();

    std::mutex _lock;
    bool _isOpen = false;
    Path _path;
    std::ifstream _file;
    std::map<std::string, Place> _places;
    std::uint64_t _size = 0;  // the size of the file, with all that waits to be written
    std::string _waiting;
    std::vector<std::pair<std::string, Place>> _waitingPlaces;  // the places of the entries in `_waiting`
};

DerivedThings& Derived();

}  // namespace engine
