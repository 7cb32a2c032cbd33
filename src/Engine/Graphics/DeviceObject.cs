namespace Engine;

/// <summary>The kinds of things that the graphics device holds for us.</summary>
internal enum DeviceObject { Texture, Buffer, Program, VertexArray }
