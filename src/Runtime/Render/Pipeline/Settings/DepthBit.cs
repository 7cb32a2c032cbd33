namespace SrpEngine;

/// <summary>Bits of a depth buffer.</summary>
public enum DepthBit { DepthStencil32 = 32, DepthStencil24 = 24, Depth16 = 16 }
