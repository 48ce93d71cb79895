using System.Globalization;
using System.Text;

namespace Ombrel.Base;

/// <summary>
/// Small values that outlast the program, by name. They live in memory until <see cref="Open"/> names their file;
/// changes reach it at the end of the frame, or at <see cref="Save"/>.
/// </summary>
public static class Preferences
{
    private static readonly Lock Gate = new();
    private static SortedDictionary<string, string> _values = new(StringComparer.Ordinal);
    private static string? _path;
    private static bool _dirty;
    private static bool _savesAtExit;

    public static void Open(string path)
    {
        lock (Gate)
        {
            if (!_savesAtExit)
                AppDomain.CurrentDomain.ProcessExit += (_, _) => Save();
            _savesAtExit = true;
            _path = path;
            _dirty = false;
            _values = new(StringComparer.Ordinal);
            if (!File.Exists(path))
                return;
            try
            {
                if (Json.Read<Dictionary<string, string?>>(File.ReadAllText(path), path) is not { } stored)
                {
                    File.Move(path, path + ".broken", overwrite: true);
                }
                else
                {
                    foreach ((string key, string? value) in stored)
                    {
                        if (value != null)
                            _values[key] = value;
                    }
                }
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // What can't be read must not be written over either.
                _path = null;
                Log.Error($"preferences can't be read from {path}, and changes aren't kept: {e.Message}");
            }
        }
    }

    /// <summary>Back to memory only, and empty.</summary>
    public static void Close()
    {
        Save();
        lock (Gate)
        {
            _path = null;
            _values = new(StringComparer.Ordinal);
        }
    }

    public static bool Has(string key)
    {
        lock (Gate)
            return _values.ContainsKey(key);
    }

    public static string GetString(string key, string absent = "")
    {
        lock (Gate)
            return _values.GetValueOrDefault(key, absent);
    }

    public static int GetInt(string key, int absent = 0) =>
        int.TryParse(GetString(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : absent;

    public static float GetFloat(string key, float absent = 0f) =>
        float.TryParse(GetString(key), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : absent;

    public static void SetString(string key, string value)
    {
        lock (Gate)
        {
            if (_values.TryGetValue(key, out string? old) && old == value)
                return;
            _values[key] = value;
            Changed();
        }
    }

    public static void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public static void SetFloat(string key, float value) => SetString(key, value.ToString("R", CultureInfo.InvariantCulture));

    public static void Delete(string key)
    {
        lock (Gate)
        {
            if (_values.Remove(key))
                Changed();
        }
    }

    public static void DeleteAll()
    {
        lock (Gate)
        {
            _values.Clear();
            Changed();
        }
    }

    public static void Save()
    {
        lock (Gate)
        {
            if (!_dirty || _path == null)
                return;
            _dirty = false;
            try
            {
                SafeFile.Write(_path, Encoding.UTF8.GetBytes(Json.Write(_values, indented: true)));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"preferences can't be written to {_path}: {e.Message}");
            }
        }
    }

    private static void Changed()
    {
        if (_dirty || _path == null)
            return;
        _dirty = true;
        MainLoop.Post(Save);
    }
}
