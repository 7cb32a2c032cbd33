namespace Engine;

/// <summary>Which gesture a finger has been recognised as.</summary>
internal enum FingerRole
{
    /// <summary>It hasn't moved yet; lifting it now is a tap.</summary>
    Undecided,
    Swiping,
    Pinching,

    /// <summary>The other finger of its pinch was lifted: it no longer swipes, but joins the next pinch.</summary>
    LeftFromPinch,

    /// <summary>It belongs to the UI, and only raises touch events.</summary>
    TouchOnly,
}
