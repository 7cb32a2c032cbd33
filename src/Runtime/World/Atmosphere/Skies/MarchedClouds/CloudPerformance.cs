/// <summary>Selects the resolution of ray-marched clouds.</summary>
public enum CloudPerformance { Low = 0, Medium = 1, High = 2, Ultra = 3 }
