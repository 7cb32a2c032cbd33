namespace SrpEngine.Modules;

/// <summary>Categories of assets. A settings item applies to an object when their masks share a bit.</summary>
[Flags]
public enum AssetMaskFlag { Default = 1, UI = 2, Scene = 4, SoftParticle = 8 }
