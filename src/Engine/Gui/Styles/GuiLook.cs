namespace Engine;

/// <summary>How a control of the immediate GUI looks in one state.</summary>
[ScriptType("Engine.GuiLook")]
public struct GuiLook
{
    public GuiLook()
    {
    }

    /// <summary>Stretched over the control; null for a plain rectangle in the background colour.</summary>
    [ScriptMember] public Texture? Background;

    [ScriptMember] public Color BackgroundColor = Color.Clear;

    [ScriptMember] public Color BorderColor = Color.Clear;

    [ScriptMember] public Color TextColor = Color.White;
}
