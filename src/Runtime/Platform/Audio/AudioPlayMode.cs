namespace Brennik;

/// <summary>Which of its clips a sound plays; the numbers are fixed.</summary>
public enum AudioPlayMode
{
    /// <summary>One after the other, one for each play.</summary>
    SequencePick = 0,

    /// <summary>One for each play; each comes once before any comes again.</summary>
    ShufflePick = 1,

    /// <summary>One for each play, chosen at random by weight.</summary>
    RandomPick = 2,

    /// <summary>All of them in turn until the sound is stopped.</summary>
    SequenceLoop = 3,

    /// <summary>Nothing plays in this mode.</summary>
    ShuffleLoop = 4,
}
