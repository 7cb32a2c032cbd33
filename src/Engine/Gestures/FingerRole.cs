namespace Engine;

/// <summary>Which gesture a finger has been recognised as.</summary>
internal enum FingerRole
{
    /// <summary>It hasn't moved yet; lifting it now is a tap.</summary>
    Undecided,
    Swiping,
    Pinching,

    /// <summary>It only raises touch events: it belongs to the UI, or is left over from a pinch.</summary>
    TouchOnly,
}
