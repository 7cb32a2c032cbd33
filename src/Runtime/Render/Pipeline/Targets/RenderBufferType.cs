namespace SrpEngine;

public enum RenderBufferType { Color = 0, Depth = 1 }
