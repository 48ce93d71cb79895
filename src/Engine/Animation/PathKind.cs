namespace Ombrel.Engine;

public enum PathKind { Linear, CatmullRom }
