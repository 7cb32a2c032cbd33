namespace Engine;

/// <summary>Binds the tracks of one name to a scene object, as scenes and prefabs store it.</summary>
[Saved]
public struct TrackBinding
{
    public string Track;
    public GameObject? Target;
}
