namespace Engine;

/// <summary>The visual state of a control.</summary>
[ScriptType("Engine.UI.SelectionState")]
public enum SelectionState { Normal = 0, Highlighted = 1, Pressed = 2, Selected = 3, Disabled = 4 }

/// <summary>How a control shows its state.</summary>
[ScriptType("Engine.UI.Selectable.Transition")]
public enum Transition { None = 0, ColorTint = 1, SpriteSwap = 2, Animation = 3 }

/// <summary>The tint of the target graphic in each state.</summary>
[Saved]
[ScriptType("Engine.UI.StateColors")]
public struct StateColors
{
    [ScriptMember]
    public StateColors()
    {
    }

    [ScriptMember] public Color Normal = Color.White;
    [ScriptMember] public Color Highlighted = new(0.96f, 0.96f, 0.96f);
    [ScriptMember] public Color Pressed = new(0.78f, 0.78f, 0.78f);
    [ScriptMember] public Color Selected = new(0.75f, 0.87f, 1f);
    [ScriptMember] public Color Disabled = new(0.78f, 0.78f, 0.78f, 0.5f);

    /// <summary>Seconds.</summary>
    [ScriptMember] public float FadeDuration = 0.1f;

    public readonly Color Of(SelectionState state) => state switch
    {
        SelectionState.Highlighted => Highlighted,
        SelectionState.Pressed => Pressed,
        SelectionState.Selected => Selected,
        SelectionState.Disabled => Disabled,
        _ => Normal,
    };
}

/// <summary>The target image's sprite in each state other than normal; null keeps its own sprite.</summary>
[Saved]
[ScriptType("Engine.UI.StateSprites")]
public struct StateSprites
{
    [ScriptMember] public Sprite? Highlighted;
    [ScriptMember] public Sprite? Pressed;
    [ScriptMember] public Sprite? Selected;
    [ScriptMember] public Sprite? Disabled;

    public readonly Sprite? Of(SelectionState state) => state switch
    {
        SelectionState.Highlighted => Highlighted,
        SelectionState.Pressed => Pressed,
        SelectionState.Selected => Selected,
        SelectionState.Disabled => Disabled,
        _ => null,
    };
}
