namespace QZPostProcessing;

/// <summary>The radius and tap count of the layer post stack's bokeh kernel.</summary>
public enum KernelSize { Small = 0, Medium = 1, Large = 2, VeryLarge = 3 }
