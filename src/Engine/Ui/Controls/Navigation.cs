namespace Engine;

/// <summary>Which arrow keys move the focus away from a control, and how their target is chosen.</summary>
[ScriptType("Engine.UI.Navigation.Mode")]
public enum NavigationMode
{
    /// <summary>Keyboard navigation neither reaches nor leaves the control.</summary>
    None = 0,

    Horizontal = 1,
    Vertical = 2,

    /// <summary>The nearest control in the key's direction.</summary>
    Automatic = 3,

    /// <summary>The controls named in the <see cref="Navigation"/>.</summary>
    Explicit = 4,
}

/// <summary>The keyboard navigation settings of a control.</summary>
[Saved]
[ScriptType("Engine.UI.Navigation")]
public struct Navigation
{
    [ScriptMember] public NavigationMode Mode = NavigationMode.Automatic;
    [ScriptMember] public Selectable? Left;
    [ScriptMember] public Selectable? Right;
    [ScriptMember] public Selectable? Up;
    [ScriptMember] public Selectable? Down;

    [ScriptMember]
    public Navigation()
    {
    }
}
