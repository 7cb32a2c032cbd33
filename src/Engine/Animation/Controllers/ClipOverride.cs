namespace Engine;

/// <summary>An entry of an override controller: the name of an original clip, and the clip that replaces it.</summary>
[Saved]
public struct ClipOverride
{
    public string Name;
    public AnimationClip? Clip;
}
