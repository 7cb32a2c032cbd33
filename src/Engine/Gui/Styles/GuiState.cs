namespace Engine;

/// <summary>How the pointer relates to a control, which selects its look.</summary>
internal enum GuiState { Normal, Hover, Active }
