#include "tools/workshop/sounds/values.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/lines.h"

namespace {

double number(const std::string& text, Chance& chance) {
    size_t wave = text.find('~');
    std::string first = text.substr(0, wave);
    double value;
    if (!first.empty() && first[0] >= 'A' && first[0] <= 'G') {
        constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};
        bool isSharp = first.size() > 1 && first[1] == '#';
        double octave = plainNumber(first.substr(isSharp ? 2 : 1));
        value = 440 * std::pow(2, (steps[first[0] - 'A'] + isSharp + 12 * octave - 57) / 12);
    } else
        value = plainNumber(first);
    return wave == text.npos ? value : value * (1 + chance.between(-1, 1) * plainNumber(text.substr(wave + 1)) / 100);
}

}  // namespace

double plainNumber(const std::string& text) {
    size_t used = 0;
    double value = 0;
    try {
        value = std::stod(text, &used);
    } catch (const std::exception&) {
    }
    if (used == 0 || used != text.size()) throw std::invalid_argument("\"" + text + "\" is no number and no note");
    return value;
}

std::vector<double> points(const std::string& text, int i, int count, Chance& chance) {
    if (text.find(',') != text.npos) {
        auto steps = split(text, ',');
        return points(steps[static_cast<size_t>(i) % steps.size()], i, count, chance);
    }
    if (size_t dots = text.find(".."); dots != text.npos) {
        auto from = points(text.substr(0, dots), 0, 1, chance), to = points(text.substr(dots + 2), 0, 1, chance);
        std::vector<double> between;
        for (size_t p = 0; p < std::min(from.size(), to.size()); p++)
            between.push_back(curve({from[p], to[p]}, static_cast<size_t>(count))[static_cast<size_t>(i)]);
        return between;
    }
    std::vector<double> all;
    for (auto& point : split(text, '>')) all.push_back(number(point, chance));
    return all;
}

Signal curve(const std::vector<double>& points, size_t count) {
    Signal values(count, points.at(0));
    if (points.size() == 1 || count < 2) return values;
    bool byFactors = std::ranges::min(points) > 0;
    for (size_t i = 0; i < count; i++) {
        double at = static_cast<double>(i) * static_cast<double>(points.size() - 1) / static_cast<double>(count - 1);
        size_t left = std::min(static_cast<size_t>(at), points.size() - 2);
        double share = at - static_cast<double>(left), from = points[left], to = points[left + 1];
        values[i] = byFactors ? from * std::pow(to / from, share) : from + (to - from) * share;
    }
    return values;
}
