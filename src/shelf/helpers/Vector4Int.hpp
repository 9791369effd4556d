// Four whole numbers that belong together.
#pragma once
#include <cstdint>
#include <fmt/format.h>
#include <string>

struct Vector4Int {
    int a = 0, b = 0, c = 0, d = 0;

    static constexpr Vector4Int zero() { return {}; }
    static constexpr Vector4Int one() { return {1, 1, 1, 1}; }
    void Set(int newA, int newB, int newC, int newD) { *this = {newA, newB, newC, newD}; }

    // By number, 0 to 3. Others read as 0, and setting them changes nothing.
    constexpr int operator[](int index) const
    {
        return index == 0 ? a : index == 1 ? b : index == 2 ? c : index == 3 ? d : 0;
    }
    constexpr void set(int index, int value)
    {
        if (index == 0) a = value;
        if (index == 1) b = value;
        if (index == 2) c = value;
        if (index == 3) d = value;
    }

    constexpr bool operator==(const Vector4Int&) const = default;
    constexpr Vector4Int operator+(Vector4Int o) const { return {sum(a, o.a), sum(b, o.b), sum(c, o.c), sum(d, o.d)}; }
    constexpr Vector4Int operator-(Vector4Int o) const
    {
        // Adding the negated value equals subtracting modulo 2^32, so the lowest int needs no
        // special case, though its negation is itself.
        return *this + Vector4Int{neg(o.a), neg(o.b), neg(o.c), neg(o.d)};
    }
    // b is shifted as unsigned so that its high bits drop out, while c and d keep their sign.
    // Equal vectors hash alike, but so may others: (1, 0, 0, 0) and (0, 0, 4, 0) both give 1.
    constexpr int GetHashCode() const { return a ^ int(std::uint32_t(b) << 2) ^ (c >> 2) ^ (d >> 1); }
    std::string ToString() const { return fmt::format("({}, {}, {}, {})", a, b, c, d); }

private:
    // Signed overflow would be undefined, and in a constant expression it would not compile. By
    // way of unsigned, 2147483647 + 1 gives -2147483648.
    static constexpr int sum(int x, int y) { return int(std::uint32_t(x) + std::uint32_t(y)); } // wraps around
    static constexpr int neg(int x) { return int(0u - std::uint32_t(x)); }
};
