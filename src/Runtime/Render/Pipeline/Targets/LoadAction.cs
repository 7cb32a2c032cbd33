namespace SrpEngine;

/// <summary>What the GPU does with a buffer's old content.</summary>
public enum LoadAction { Load = 0, DontCare = 2 }
