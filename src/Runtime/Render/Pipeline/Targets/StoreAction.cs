namespace SrpEngine;

/// <summary>What the GPU does with a buffer's new content.</summary>
public enum StoreAction { Store = 0, DontCare = 3 }
