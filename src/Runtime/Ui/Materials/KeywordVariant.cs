/// <summary>One copy of a graphic's material with a shader keyword switched on, reused across rebuilds.</summary>
internal sealed class KeywordVariant(string keyword)
{
    private Material? source;
    private Material? copy;

    public Material? Of(Material? material)
    {
        if (material == null)
            return null;
        if (copy != null && source == material && copy.Shader == material.Shader)
        {
            copy.CopyValuesFrom(material);
        }
        else
        {
            Release();
            source = material;
            copy = new Material(material) { HideFlags = HideFlags.DontUnload };
        }
        copy.EnableKeyword(keyword);
        return copy;
    }

    public void Release()
    {
        EngineObject.Destroy(copy);
        source = copy = null;
    }
}
