namespace Ombrel.Engine;

/// <summary>What a scrolled content does at its ends: goes on, springs back, or stops.</summary>
public enum ScrollMovement { Unrestricted, Elastic, Clamped }
