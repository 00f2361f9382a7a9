#pragma once
// Draws at random, all from one source.

#include <random>

class Chance {
public:
    static float Between(float least, float most) { return std::uniform_real_distribution(least, most)(_source); }
    static int Whole(int least, int most) { return std::uniform_int_distribution(least, most)(_source); }

private:
    static inline std::mt19937 _source{std::random_device()()};
};
