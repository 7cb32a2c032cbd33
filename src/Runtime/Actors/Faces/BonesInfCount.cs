namespace SrpEngine.PinchFace;

/// <summary>How many bones move a vertex of a face mesh.</summary>
[ScriptType("SrpEngine.PinchFace.BonesInfCount", OnDemand = true)]
public enum BonesInfCount { Two = 0, Four = 1 }
