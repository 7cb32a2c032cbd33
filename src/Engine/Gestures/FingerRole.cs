namespace Engine;

/// <summary>Which gesture a finger has been recognised as.</summary>
internal enum FingerRole
{
    /// <summary>It hasn't moved yet; lifting it now is a tap.</summary>
    Undecided,
    Swiping,
    Pinching,

    /// <summary>It is left over from a pinch: it only raises touch events, but another finger may pinch with it again.</summary>
    Resting,

    /// <summary>It belongs to the UI and only raises touch events.</summary>
    TouchOnly,
}
