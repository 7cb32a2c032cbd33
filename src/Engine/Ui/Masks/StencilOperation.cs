namespace Engine;

/// <summary>What a draw does to the stencil where it passes the test; the numbers are those that materials hold.</summary>
public enum StencilOperation { Keep = 0, Zero = 1, Replace = 2 }

/// <summary>How a draw compares its own value with the target's; the numbers are those that materials hold.</summary>
public enum Comparison { Never = 1, Less = 2, Equal = 3, LessEqual = 4, Greater = 5, NotEqual = 6, GreaterEqual = 7, Always = 8 }
