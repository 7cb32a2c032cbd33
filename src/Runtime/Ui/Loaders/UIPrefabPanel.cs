namespace Brennik;

/// <summary>Names the panel of a screen's prefab for the scripts.</summary>
[ScriptOpen]
public sealed class UIPrefabPanel : Behaviour
{
    public GameObject? panel;
}
