namespace Ombrel.Engine;

/// <summary>Where a slider or scroll bar grows to.</summary>
public enum SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }
