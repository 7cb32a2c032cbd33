namespace Engine;

/// <summary>How tools and asset unloading treat an object. Only <see cref="DontUnload"/> has an effect at run time.</summary>
[Flags]
public enum HideFlags
{
    None = 0,
    Hidden = 1,
    DontSaveInEditor = 4,
    NotEditable = 8,
    DontSave = 16,
    DontUnload = 32,
}
