namespace SrpEngine;

/// <summary>How fine a sample is: phases, steps, modules and features. Those above the level in force cost nothing.</summary>
public enum ProfilingLevel { Level1 = 1, Level2 = 2, Level3 = 3, Level4 = 4 }
