namespace Engine;

/// <summary>Remembers which program and vertex array the device uses.</summary>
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

    /// <summary>Its number may soon belong to another vertex array.</summary>
    public static void EvictVertexArray(uint handle)
    {
        if (vertexArray == handle)
            vertexArray = 0;
    }
}
