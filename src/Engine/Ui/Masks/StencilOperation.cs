namespace Engine;

/// <summary>The stencil operation for fragments that pass the test. Materials store the numeric values.</summary>
public enum StencilOperation { Keep = 0, Zero = 1, Replace = 2 }

/// <summary>A depth or stencil comparison function. Materials store the numeric values.</summary>
public enum Comparison { Never = 1, Less = 2, Equal = 3, LessEqual = 4, Greater = 5, NotEqual = 6, GreaterEqual = 7, Always = 8 }
