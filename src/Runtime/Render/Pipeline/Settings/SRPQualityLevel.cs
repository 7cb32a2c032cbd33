namespace SrpEngine;

/// <summary>How much the pipeline may spend.</summary>
public enum SRPQualityLevel { Perfect = 0, Good = 1, Normal = 2, Low = 3 }
