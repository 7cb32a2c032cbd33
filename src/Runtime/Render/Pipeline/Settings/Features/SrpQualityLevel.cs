namespace SrpEngine;

/// <summary>The quality level that a features profile is made for; the same steps as <see cref="SRPQualityLevel"/>.</summary>
public enum SrpQualityLevel { Perfect = 0, Good = 1, Normal = 2, Low = 3 }
