namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;

/// <summary>
/// Small values that outlive the program, and every restart inside it: settings, the last sign-in, what was seen
/// already.
/// </summary>
public static class Prefs
{
    static readonly JsonSerializerOptions Readable = new() { WriteIndented = true };

    static ConcurrentDictionary<string, string> _values = new();
    static string _path;
    static volatile bool _isChanged;

    /// <summary>Uses this file from now on. Without a path the values live in memory only.</summary>
    public static void Open(string path = null)
    {
        Flush();
        _path = path;
        _values =
            path == null
                ? new()
                : SafeFile.Read(path, text => JsonSerializer.Deserialize<ConcurrentDictionary<string, string>>(text))
                    ?? new();
    }

    public static bool Has(string key) => _values.ContainsKey(key);

    public static string GetString(string key, string fallback = "") => _values.GetValueOrDefault(key, fallback);

    public static int GetInt(string key, int fallback = 0) =>
        int.TryParse(GetString(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int value)
            ? value
            : fallback;

    public static float GetFloat(string key, float fallback = 0) =>
        float.TryParse(GetString(key), NumberStyles.Float, CultureInfo.InvariantCulture, out float value)
            ? value
            : fallback;

    public static void Set(string key, string value)
    {
        _values[key] = value ?? "";
        _isChanged = true;
    }

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Delete(string key)
    {
        if (_values.TryRemove(key, out _))
            _isChanged = true;
    }

    public static void DeleteAll()
    {
        _values.Clear();
        _isChanged = true;
    }

    /// <summary>
    /// Writes the changes to disk. The game does so when it ends; whoever must not lose a value calls it at once.
    /// </summary>
    public static void Flush()
    {
        if (!_isChanged || _path == null)
            return;
        _isChanged = false;
        try
        {
            SafeFile.Write(_path, JsonSerializer.Serialize(_values, Readable));
        }
        catch (Exception e)
        {
            _isChanged = true;
            Faults.Report(e, "The preferences cannot be written");
        }
    }
}
