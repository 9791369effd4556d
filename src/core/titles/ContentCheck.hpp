// A title's rounds read files of their own. They are tried before the title starts, so that what can't be used is
// refused at once and not in the middle of a round:
//
//   static const ContentCheck checksStages("pipe", [] { PipeTuningModel::load(); });
#pragma once
#include <string>

class ContentCheck {
public:
    ContentCheck(const char* appTitle, void (*read)());
    static void run(const std::string& appTitle); // throws what the files throw: file, key and reason
};
