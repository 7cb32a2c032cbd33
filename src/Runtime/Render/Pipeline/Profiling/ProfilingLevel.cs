namespace SrpEngine;

/// <summary>The detail level of a profiler sample: phases, steps, modules, features. Samples above the current level cost nothing.</summary>
public enum ProfilingLevel { Level1 = 1, Level2 = 2, Level3 = 3, Level4 = 4 }
