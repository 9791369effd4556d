// The haptics of another platform. Here every call returns at once: vibrations come from AudioModel::TriggerImpact.
#pragma once

struct HapticManager {
    static void SetupHapticGenerators() {}
    static void PrepareHapticEngine() {}
    static void TriggerImpactLight() {}
    static void TriggerImpactMedium() {}
    static void TriggerImpactHeavy() {}
    static void TriggerNotificationSuccess() {}
    static void TriggerNotificationWarning() {}
    static void TriggerNotificationError() {}
    static void TriggerSelectionChange() {}
    static void ReleaseHapticGenerators() {}
};
