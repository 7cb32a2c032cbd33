namespace Engine;

/// <summary>The kinds of things that the graphics device holds for us.</summary>
internal enum GpuResourceKind { Texture, Buffer, Program, VertexArray }
