#include "core/game_frame/counting_basket.h"

#include <array>

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

Routine CountingBasket::fill(int count, float interval) {
    static constexpr std::array<Vec2, 10> heap{{{-0.6f, 1.3f},
                                                {0.6f, 1.3f},
                                                {-0.2f, 1.35f},
                                                {0.2f, 1.35f},
                                                {-0.4f, 1.75f},
                                                {0.4f, 1.75f},
                                                {0, 1.8f},
                                                {-0.2f, 2.15f},
                                                {0.2f, 2.15f},
                                                {0, 2.5f}}};
    for (int i = 0; i < count; i++) {
        if (i < static_cast<int>(heap.size())) {
            constexpr float above = 4;
            auto next = copy(one, &object());
            next->picture = thing;
            next->object().setLocalPosition(heap[i] + Vec2{0, above});
            next->show();
            moveLocal(next, heap[i], 0.35f).ease(Ease::quadIn);
        }
        play(drop, {.overlaps = true});
        number->text = GameManager::instance->GetLocalisedNmber(i + 1);
        co_await seconds(interval);
    }
}
