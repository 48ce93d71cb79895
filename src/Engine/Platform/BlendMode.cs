namespace Ombrel.Engine;

public enum BlendMode { Alpha, Additive, Multiply, Replace }
