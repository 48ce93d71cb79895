namespace Ombrel.Base;

public enum LogLevel { Info, Warning, Error }

/// <summary>The one log of the program. Whoever wants to read along (tests, the developer window) listens to <see cref="Written"/>.</summary>
public static class Log
{
    private static readonly object Gate = new();

    /// <summary>Lines below this level are not written to the console; listeners still hear them.</summary>
    public static LogLevel ConsoleLevel { get; set; } = LogLevel.Info;

    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);

    /// <summary>What comes by the hundred: only listeners hear it.</summary>
    public static void Detail(string text)
    {
        lock (Gate)
            Written?.Invoke(LogLevel.Info, text);
    }

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    private static void Write(LogLevel level, string text)
    {
        lock (Gate)
        {
            if (level >= ConsoleLevel)
            {
                TextWriter target = level == LogLevel.Info ? Console.Out : Console.Error;
                target.WriteLine(level == LogLevel.Info ? text : $"{level}: {text}");
            }
            Written?.Invoke(level, text);
        }
    }
}
