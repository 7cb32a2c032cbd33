namespace Engine;

/// <summary>The kinds of nodes in the layout tree of the immediate GUI.</summary>
internal enum GuiLayoutKind { Control, Space, FlexibleSpace, Horizontal, Vertical, ScrollView }
