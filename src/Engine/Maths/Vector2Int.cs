namespace Engine;

/// <summary>A pair of integers, such as a grid size or a cell.</summary>
public record struct Vector2Int(int X, int Y);
