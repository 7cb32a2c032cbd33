namespace Brennik;

/// <summary>Where a child sits in a row that is taller than it.</summary>
public enum RowAnchor { Upper = 0, Middle = 1, Lower = 2 }
