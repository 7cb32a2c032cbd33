/// <summary>When a scattering sky computes its table of optical depths.</summary>
public enum LUTUpdateMode { PrecomputeOnStart = 0, EveryFrame = 1 }
