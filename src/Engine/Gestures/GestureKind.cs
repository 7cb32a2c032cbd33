namespace Engine;

/// <summary>Names the events of the <see cref="GestureManager"/>.</summary>
internal enum GestureKind { TouchStart, TouchDown, TouchUp, SimpleTap, SwipeStart, Swipe, SwipeEnd, Pinch, Cancel }
