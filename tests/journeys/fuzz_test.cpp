// The short form of tools/fuzz.
#include "base/Store.h"
#include "support/server.h"
#include "tools/Fuzz.h"

// Runs a seeded Fuzz under a held clock and destroys it before the clock's release.
TEST(Nonsense, FromOutsideIsSurvived) {
    holdClock(1'700'000'000'000);
    {
        Fuzz fuzz(7, 10000);
        fuzz.run(1200);
        EXPECT_EQ(fuzz.faults, 0);
    }
    releaseClock();
}
