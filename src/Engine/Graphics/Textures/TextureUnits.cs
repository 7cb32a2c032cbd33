namespace Engine;

/// <summary>Caches the texture bound to each unit to skip redundant OpenGL calls.</summary>
internal static class TextureUnits
{
    private static readonly uint[] Bound = new uint[32];

    public static void Bind(int unit, uint texture)
    {
        if (Bound[unit] == texture)
            return;
        Bound[unit] = texture;
        GraphicsDevice.Gl.BindTextureUnit((uint)unit, texture);
    }

    /// <summary>Drops a deleted texture from the cache, since OpenGL reuses handles.</summary>
    public static void Evict(uint texture)
    {
        for (var unit = 0; unit < Bound.Length; unit++)
        {
            if (Bound[unit] == texture)
                Bound[unit] = 0;
        }
    }
}
