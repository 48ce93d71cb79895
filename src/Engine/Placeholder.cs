namespace Ombrel.Engine;

internal static class Placeholder;
