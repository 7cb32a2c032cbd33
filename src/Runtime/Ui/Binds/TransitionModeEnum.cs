namespace Brennik;

/// <summary>How an object is shown and hidden: at once, or by fading its canvas group.</summary>
public enum TransitionModeEnum { Instant = 0, Fade = 1 }
