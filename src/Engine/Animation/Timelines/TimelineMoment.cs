namespace Engine;

/// <summary>The point at which a director evaluates its tracks.</summary>
/// <param name="Time">Seconds from the start of the timeline.</param>
/// <param name="Speed">Timeline seconds per real second; 0 while it holds still.</param>
/// <param name="IsAtEnd">Whether the time is the timeline's duration.</param>
/// <param name="HasJumped">Whether the time was set or has wrapped around since the last evaluation.</param>
internal readonly record struct TimelineMoment(double Time, float Speed, bool IsAtEnd, bool HasJumped);
