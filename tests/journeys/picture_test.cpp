// Where a processor draws, a frame is what has changed in it, laid over the frame before. It must look as if a graphics card had drawn it
// whole: in every window and in battle. The tests look at some of them, and at all with GAME_LONG=1.
#include "engine/Screen.h"
#include "features/battle/qoCombatSystem.h"
#include "support/played.h"
#include "tools/samples/samples.h"
#include <cstdlib>

struct Retouched : Played {
    static constexpr int Near = 3;  // of 255

    // After some frames that follow each other.
    Picture seen(int frames) {
        Screen screen({.hidden = true});
        for (int i = 0; i < frames; i++) {
            screen.shot(stage);  // has all pictures at once: those that come late lie elsewhere, and are filtered with other neighbours
            pass(1 / 30.0);
        }
        return screen.shot(stage);
    }
    Picture whole() { return Screen({.hidden = true, .retouch = false}).shot(stage); }

    void expectAlike(const std::string& what, int frames) {
        Picture one = seen(frames), other = whole();
        int most = 0, many = 0, x = 0, y = 0;
        for (int row = 0; row < one.height(); row++)
            for (int i = 0; i < one.width(); i++) {
                uint32_t a = one.row(row)[i], b = other.row(row)[i];
                int far = 0;
                for (int shift : {0, 8, 16}) far = std::max(far, std::abs(int(a >> shift & 255) - int(b >> shift & 255)));
                many += far > Near;
                if (far <= most) continue;
                most = far;
                x = i;
                y = row;
            }
        EXPECT_LE(most, Near) << what << ": " << many << " pixels, the worst at " << x << ", " << y;
    }
};

TEST_F(Retouched, WindowsLookAsIfDrawnWhole) {
    int every = std::getenv("GAME_LONG") ? 1 : 20, i = 0;
    for (auto* window = AnyWindow::first; window; window = window->next) {
        if (i++ % every) continue;
        lookAt(*window);
        expectAlike(window->name, 8);
        g_CombatSystem = {};
        for (qoBaseWnd* front = frontWindow(); front; front = frontWindow()) front->hide(false);
    }
}

TEST_F(Retouched, ABattleLooksAsIfDrawnWhole) {
    startSample();
    g_CombatSystem.setAutoCombat(true);
    for (int moment = 0; moment < (std::getenv("GAME_LONG") ? 40 : 3); moment++) {
        pass(2);
        expectAlike("battle " + std::to_string(moment), 8);
    }
}
