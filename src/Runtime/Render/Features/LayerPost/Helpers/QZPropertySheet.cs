namespace QZPostProcessing;

/// <summary>The keywords and values with which a layer draws one shader.</summary>
public sealed class QZPropertySheet(Material material)
{
    public PropertyBlock properties { get; } = new();

    public Material material { get; } = material;

    public void ClearKeywords() => material.ClearKeywords();

    public void EnableKeyword(string keyword) => material.EnableKeyword(keyword);

    public void DisableKeyword(string keyword) => material.DisableKeyword(keyword);

    public void Release() => QZRuntimeUtilities.Destroy(material);
}
