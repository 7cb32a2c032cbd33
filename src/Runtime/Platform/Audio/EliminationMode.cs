namespace Brennik;

/// <summary>What a full group does with one more sound; the numbers are fixed.</summary>
public enum EliminationMode
{
    /// <summary>The new sound isn't played.</summary>
    SkipCurrent = 0,

    /// <summary>The sound that is closest to its end makes room.</summary>
    StopByLeftTime = 1,
}
