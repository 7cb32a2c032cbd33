namespace Brennik;

/// <summary>
/// Brings what the phone's Java side reports to the main thread. The program makes the one that works before its first scene;
/// others stay idle.
/// </summary>
[CallbackOrder(FrameOrder.SdkScheduler)]
public sealed class SdkScheduler : SchedulerComponent<SdkScheduler>;
