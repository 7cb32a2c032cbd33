namespace Engine;

/// <summary>How tools and sweeps treat an object. At run time only <see cref="DontUnload"/> acts.</summary>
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
