// How the tournament platform's screens name players, scores and the codes that friends send each other.
#pragma once
#include "sdk/MatchDesk.hpp"

std::string initialOf(const std::string& name);         // for the player's seal
std::string nameOf(const sdk::MatchDesk::Score& score); // "Computer, level 3"
std::string toBeat(const sdk::MatchDesk::Score& score); // "Mira has 1,284. Beat that!"
std::string textOf(const sdk::Purse& amount);           // "50 points", "0.60 play money"
// What the next match is for: the score to beat, or "Only your first try counts: 1,284." of one that was played before.
// Empty against a house player, who keeps his score to himself.
std::string matchGoal();

std::string invitation(); // what a friend is sent
constexpr const char* sameBoards = "Same code, same boards.";
std::string matchOfCode(); // a typed one: "It sets Round to 3:00.", and below it "Mira has 1,284. Beat that!"

// What is a code in a text that was typed, or in a friend's whole message: "482 9", "482 917 Mira 1284".
std::string codeIn(const std::string& text);
constexpr std::size_t codeWidth = 7; // of a whole one, without the name and score behind it
// The game of a friend's whole message, if it isn't this one.
std::string otherGameIn(const std::string& message);
