namespace SRPWeatherSystem;

/// <summary>The quality levels of volume clouds.</summary>
public enum QualityConfigType { Quality_Low = 0, Quality_Normal = 1, Quality_Good = 2, Quality_Perfect = 3, None = 4 }
