namespace Engine;

/// <summary>Remembers which texture each unit of the device has.</summary>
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

    /// <summary>Its number may soon belong to another texture.</summary>
    public static void Evict(uint texture)
    {
        for (var unit = 0; unit < Bound.Length; unit++)
        {
            if (Bound[unit] == texture)
                Bound[unit] = 0;
        }
    }
}
