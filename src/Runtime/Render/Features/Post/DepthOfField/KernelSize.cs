namespace SrpEngine;

/// <summary>The radius and tap count of a bokeh kernel.</summary>
public enum KernelSize { Small = 0, Medium = 1, Large = 2, VeryLarge = 3 }
