namespace Ombrel.Engine;

public enum TextureFilter { Linear, Point }
