#include "tournaments/ui/gifts/Gifts.h"

namespace tournaments {

void Gifts::Fields(Gifts&, engine::Visitor&) {}

}  // namespace tournaments
