namespace SrpEngine;

/// <summary>The divisor of a render texture's width and height.</summary>
public enum RTDowmSample { DownSample_1 = 1, DownSample_2 = 2, DownSample_4 = 4, DownSample_8 = 8, DownSample_16 = 16 }
