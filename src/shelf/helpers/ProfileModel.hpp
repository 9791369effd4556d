// A stopwatch for developers: ProfileModel::Start(); ... Snap("load"); ... Stop("build"); writes where the time went.
#pragma once
#include <string>
#include <utility>
#include <vector>

class ProfileModel {
public:
    static ProfileModel& Instance();
    static void Start() { Instance().start(); }
    static void Snap(const std::string& label) { Instance().snap(label); }
    static void Stop(const std::string& label, bool output = true) { Instance().stop(label, output); }
    static void Stop() { Instance().stop(); }
    static void Print(bool ms, int places = 4) { Instance().print(ms, places); }

    ProfileModel();
    void start(bool reset = true);
    void snap(const std::string& label); // adds the time since the last snap to the label's
    void stop(const std::string& label, bool output = false);
    void stop();
    std::string ToString(bool ms, int places = 4) const;
    void print(bool ms = false, int places = 4) const;

private:
    std::vector<std::pair<std::string, float>> records; // seconds by label, in the order of their first snap
    float timeStart = 0, timeStop = 0, timeLast;
};
