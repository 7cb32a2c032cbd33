namespace Engine;

/// <summary>Whether anisotropic filtering is off, as each texture says, or forced on for all textures with mips.</summary>
[ScriptType("Engine.AnisotropicFiltering")]
public enum AnisotropicFiltering { Off = 0, PerTexture = 1, Forced = 2 }
