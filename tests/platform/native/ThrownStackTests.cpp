#include "platform/native/ThrownStack.h"

#include "engine/data/Types.h"
#include "platform/native/QuellZendesk.h"

#include <gtest/gtest.h>

namespace platform {

TEST(ThrownStack, BeginsWithTheFunctionThatThrew) {
    engine::TypeRegistry types;
    types.Add<TicketFields>();
    EXPECT_THROW(types.Add<TicketFields>(), std::logic_error);
    const auto stack = LastThrownStack();
    ASSERT_FALSE(stack.empty());
    EXPECT_EQ(stack.front().Class + "." + stack.front().Method, "engine::TypeRegistry.Insert");
}

}  // namespace platform
