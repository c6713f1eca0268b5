#pragma once

#include <initializer_list>
#include <iterator>
#include <random>

/// Chance that falls the same way for the same seeds.
class Dice {
public:
    Dice(std::initializer_list<unsigned> seeds) {
        std::seed_seq sequence(seeds);
        engine.seed(sequence);
    }

    int below(size_t limit) { return int(engine() % limit); }
    int between(int least, int most) { return least + below(most - least + 1); }
    bool percent(int chance) { return below(100) < chance; }
    template <class T>
    T oneOf(std::initializer_list<T> choices) {
        return choices.begin()[below(choices.size())];
    }
    template <class Choices>
    const auto& oneOf(const Choices& choices) {
        return *std::next(choices.begin(), below(choices.size()));
    }

private:
    std::mt19937 engine;
};
