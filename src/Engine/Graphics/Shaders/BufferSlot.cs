using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A shader storage block of a program, and its binding point.</summary>
internal sealed class BufferSlot(int id, uint binding)
{
    /// <summary>The first binding that the engine itself doesn't use.</summary>
    public const uint FirstBinding = 2;

    private static GraphicsBuffer Fallback { get => field != null ? field : field = new GraphicsBuffer(64, 16); } = null!;

    public int Id { get; } = id;

    public void Bind(in PropertyValue value)
    {
        var buffer = value.Reference as GraphicsBuffer;
        GraphicsDevice.Gl.BindBufferBase(BufferTargetARB.ShaderStorageBuffer, binding, (buffer != null ? buffer : Fallback).Handle);
    }
}
