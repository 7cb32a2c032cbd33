/// <summary>The direction in which an element slides into place.</summary>
public enum MoveTypeEnum { LeftToRight = 0, RightToLeft = 1, TopToDown = 2, DownToTop = 3 }
