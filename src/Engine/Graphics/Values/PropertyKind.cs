namespace Engine;

/// <summary>The kinds of values that shaders take.</summary>
internal enum PropertyKind : byte { None, Number, Vector, Vectors, Matrices, Floats, Texture, Buffer }
