namespace SrpEngine;

/// <summary>Which attachment of a render target is meant.</summary>
public enum RenderBufferType { Color = 0, Depth = 1 }
