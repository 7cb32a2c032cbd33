namespace SrpEngine;

/// <summary>The overall quality level of the pipeline.</summary>
public enum SRPQualityLevel { Perfect = 0, Good = 1, Normal = 2, Low = 3 }
