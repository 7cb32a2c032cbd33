namespace SrpEngine;

/// <summary>Whether drawing needs what a buffer held before, and whether anybody needs what it holds afterwards.</summary>
public enum RenderBufferActionType { Load_Store = 0, Load_NoStore = 1, NoLoad_Store = 2, NoLoad_NoStore = 3 }
