namespace Brennik;

/// <summary>What the voice service was asked to do.</summary>
internal enum VoiceTask { Initialize, Record, Transcribe, Play }

/// <summary>A question to the voice service that somebody waits to have answered.</summary>
/// <param name="Task">What was asked.</param>
/// <param name="Subject">What it is about: the account, or the recording's id.</param>
/// <param name="Complete">Hears success or failure and two texts.</param>
internal sealed record VoiceRequest(VoiceTask Task, string? Subject, Action<bool, string, string>? Complete);
