/*
 * Runs the app with the arguments that follow the program's name and returns its result as the
 * exit code; a count of 0 gives an empty list.
 */
#include "app/App.hpp"

int main(int count, char** arguments) { return app::run({arguments + 1, std::size_t(count > 0 ? count - 1 : 0)}); }
