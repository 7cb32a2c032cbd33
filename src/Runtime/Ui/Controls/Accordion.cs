namespace Brennik;

/// <summary>Says how the <see cref="AccordionElement"/>s below it open and close.</summary>
public sealed class Accordion : Behaviour
{
    /// <summary>Whether a section's height changes at once or gradually.</summary>
    public enum Transition { Instant = 0, Tween = 1 }

    [Saved("transitionType")]
    public Transition TransitionType { get; set; }

    /// <summary>In seconds.</summary>
    [Saved("transitionDuration")]
    public float TransitionDuration { get; set; } = 0.3f;
}
