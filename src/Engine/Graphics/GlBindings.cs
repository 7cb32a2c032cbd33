namespace Engine;

/// <summary>Caches the bound program and vertex array to skip redundant OpenGL calls.</summary>
internal static class GlBindings
{
    private static uint program;
    private static uint vertexArray;

    public static void UseProgram(uint handle)
    {
        if (program == handle)
            return;
        program = handle;
        GraphicsDevice.Gl.UseProgram(handle);
    }

    public static void UseVertexArray(uint handle)
    {
        if (vertexArray == handle)
            return;
        vertexArray = handle;
        GraphicsDevice.Gl.BindVertexArray(handle);
    }

    /// <summary>Drops a deleted vertex array from the cache, since OpenGL reuses handles.</summary>
    public static void EvictVertexArray(uint handle)
    {
        if (vertexArray == handle)
            vertexArray = 0;
    }
}
