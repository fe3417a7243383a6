/*
 * Emits particles and moves them in world coordinates until their life is over. play starts a run
 * with the burst; frame calls advance, which moves and removes the old ones before it emits new
 * ones at the given rate. When emission has ended and the last one is gone, the run is over.
 */
#include "engine/particles.h"

#include "engine/canvas.h"

namespace {
float oneOf(Range range) { return randomFloat(range.x, range.y); }
}  // namespace

void Particles::started() {
    if (plays && !isEmitting) play();
}

/// Shown again, it begins anew.
void Particles::enabled() {
    flying.clear();
    // The first run is left to started, as wasPlayed is still false then.
    if (wasPlayed && plays) play();
}

void Particles::play() {
    isEmitting = wasPlayed = true;
    emitted = due = 0;
    emit(burst);
    if (!isWarm) return;
    // Runs through the longest life in small steps, so that particles of all ages are there at
    // once.
    for (float time = 0; time < life.y; time += 0.1f) advance(0.1f);
}

void Particles::frame() {
    if (isPlaying()) advance(frameSeconds());
    if (isPlaying() || !wasPlayed || !removes) return;
    for (auto& one : object().allBelow<Particles>())
        if (one->isPlaying()) return;
    destroy();
}

void Particles::advance(float time) {
    // Stops at 0, as strong drag in a long step would otherwise turn the speed round.
    float slower = std::max(0.f, 1 - drag * time);
    for (auto& one : flying) {
        one.age += time;
        one.speed = one.speed * slower - Vec2{0, gravity * time};
        one.place += one.speed * time;
        one.turn += one.spin * time;
        one.flip += flutter * 360 * time;
    }
    std::erase_if(flying, [](auto& one) { return one.age >= one.life; });
    if (!isEmitting) return;
    emitted += time;
    due += rate * time;
    emit(static_cast<int>(due));
    // Keeps the fraction for the next step: rate 25 and steps of 0.1 give 2.5, so 2 come now and 3
    // the next time.
    due -= std::floor(due);
    if (rate <= 0 || (seconds > 0 && emitted >= seconds)) isEmitting = false;
}

void Particles::emit(int count) {
    if (pictures.empty()) return;
    const Affine& world = object().world();
    // The object's scale as one number, also when it is mirrored: twice as large gives a
    // determinant of 4 or -4 and a scale of 2.
    float scale = std::sqrt(std::abs(world.determinant()));
    for (int i = 0; i < count; i++) {
        Particle one{};
        one.place = world({randomFloat(-area.x / 2, area.x / 2), randomFloat(-area.y / 2, area.y / 2)});
        one.speed = turned({oneOf(speed) * scale, 0}, oneOf(angle) + object().turn());
        one.life = oneOf(life);
        one.size = oneOf(size) * scale;
        one.turn = oneOf(turn);
        one.spin = oneOf(spin);
        one.flip = flutter > 0 ? randomFloat(0, 360) : 0;
        one.tint = tints.empty() ? Colour{} : randomOf(tints);
        one.picture = static_cast<size_t>(randomInt(0, static_cast<int>(pictures.size())));
        flying.push_back(one);
    }
}

Rect Particles::bounds() const {
    if (flying.empty()) return {};
    Rect all{flying[0].place, flying[0].place};
    for (auto& one : flying) {
        // The list of pictures may have become shorter since this one was emitted.
        if (one.picture >= pictures.size()) continue;
        Vec2 size = pictures[one.picture].size() * (one.size * std::max(1.f, growth));
        all = all.with(Rect::around(one.place, size));
    }
    return all;
}

void Particles::draw(Canvas& canvas) const {
    for (auto& one : flying) {
        if (one.picture >= pictures.size()) continue;
        float share = one.age / one.life, alpha = 1;
        if (fadeIn > 0) alpha = std::min(alpha, share / fadeIn);
        // With fadeOut 0.3, a particle at 0.85 of its life has alpha 0.5. Where both fades overlap
        // the smaller alpha counts.
        if (fadeOut > 0) alpha = std::min(alpha, (1 - share) / fadeOut);
        float size = one.size * mix(1.f, growth, share);
        float squeeze = flutter > 0 ? std::cos(one.flip * 0.01745329252f) : 1;
        Colour tone = colour * one.tint;
        tone.a *= alpha;
        canvas.picture(pictures[one.picture], Affine::of(one.place, one.turn, {size, size * squeeze}), tone);
    }
}
