namespace SrpEngine;

/// <summary>What is cleared when a target is bound. The stencil goes with the depth.</summary>
[Flags]
public enum ClearFlag { None = 0, Color = 1, Depth = 2, All = Color | Depth }
