namespace SrpEngine;

/// <summary>What a mirror pass draws.</summary>
[Flags]
public enum ReflectionDrawTag { Opaque = 1, Skybox = 2, Transparent = 4 }
