namespace Ombrel.Engine;

/// <summary>How a filled image grows: from an edge, or turning about a corner, the middle of an edge or the centre.</summary>
public enum FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 }
