namespace Engine;

/// <summary>How many bones may influence a vertex.</summary>
[ScriptType("Engine.SkinWeights", OnDemand = true)]
public enum SkinWeights { OneBone = 1, TwoBones = 2, FourBones = 4, Unlimited = 255 }
