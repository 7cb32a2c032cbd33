namespace Scripting.Tests;

/// <summary>A mask with more bits than an int has positive ones.</summary>
[Flags]
public enum Layers : uint { None, First = 1, Last = 1u << 31 }
