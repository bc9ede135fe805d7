#include "tests/chance/Ledger.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <sstream>
#include <stdexcept>

namespace chance {

Ledger::Ledger(const std::string& file) {
    const int handle = ::open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    void* page = MAP_FAILED;
    if (handle >= 0 && ::ftruncate(handle, sizeof(Page)) == 0)
        page = ::mmap(nullptr, sizeof(Page), PROT_READ | PROT_WRITE, MAP_SHARED, handle, 0);
    if (handle >= 0) ::close(handle);
    if (page == MAP_FAILED) throw std::runtime_error("can't map " + file);
    _page = static_cast<Page*>(page);
}

Ledger::~Ledger() {
    ::munmap(_page, sizeof(Page));
}

Ledger::Entry Ledger::Read(int copy) const {
    Entry entry;
    std::istringstream lines(_page->Texts[copy]);
    for (std::string name; std::getline(lines, name, '=');) {
        if (name.starts_with("event ")) {
            auto& [won, levels, edition, end] = entry.Events[name];
            lines >> won >> levels >> edition >> end;
        } else {
            lines >> entry.Things[name];
        }
        lines.ignore();  // the end of the line
    }
    return entry;
}

void Ledger::Set(const Entry& latest) {
    int free = 0;
    while (free == _page->Safe || free == _page->Latest) ++free;
    std::ostringstream lines;
    for (const auto& [name, count] : latest.Things) lines << name << '=' << count << '\n';
    for (const auto& [name, event] : latest.Events)
        lines << name << '=' << event.Won << ' ' << event.Levels << ' ' << event.Edition << ' ' << event.End
              << '\n';
    const std::string text = lines.str();
    if (text.size() >= sizeof(_page->Texts[free])) throw std::length_error("the player has too much");
    text.copy(_page->Texts[free], text.size());
    _page->Texts[free][text.size()] = '\0';
    _page->Latest = free;
}

}  // namespace chance
