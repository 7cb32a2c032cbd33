namespace Brennik;

/// <summary>What the voice service was asked to do.</summary>
internal enum VoiceTask { Initialize, Record, Transcribe, Play }

/// <summary>A pending request to the voice service.</summary>
/// <param name="Task">What was asked.</param>
/// <param name="Subject">What it is about: the account, or the recording's id.</param>
/// <param name="Complete">Receives success or failure and two strings.</param>
internal sealed record VoiceRequest(VoiceTask Task, string? Subject, Action<bool, string, string>? Complete);
