namespace Engine;

/// <summary>In which order the <see cref="MaterialLayer"/>s of a renderer apply, whoever began first.</summary>
public enum MaterialRank
{
    LevelOfDetail,
    Look,
    Reflection,
    Window,
}
