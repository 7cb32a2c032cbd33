namespace Engine;

/// <summary>The kinds of OpenGL objects whose deletion is deferred to the end of the frame.</summary>
internal enum GpuResourceKind { Texture, Buffer, Program, VertexArray }
