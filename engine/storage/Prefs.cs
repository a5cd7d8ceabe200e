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
    /// <summary>Seconds that a change waits for others, so that all are written at once.</summary>
    const float LongestWait = 3;

    /// <summary>Seconds until a disk that has failed is tried again.</summary>
    const float Pause = 60;

    static readonly JsonSerializerOptions Readable = new() { WriteIndented = true };
    static readonly Lock Writing = new();

    static ConcurrentDictionary<string, string> _values = new();
    static string _path;
    static volatile bool _isChanged;
    static float _waited;

    /// <summary>What the file has to hold, until it does.</summary>
    static Dictionary<string, string> _unwritten;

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
        value ??= "";
        if (_values.TryGetValue(key, out string known) && known == value)
            return;
        _values[key] = value;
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
    /// Writes the changes to disk, and returns when they are there. It happens by itself some seconds after a change, and
    /// when the game ends; whoever must not lose a value calls it at once.
    /// </summary>
    public static void Flush()
    {
        Collect();
        try
        {
            Write();
        }
        catch (Exception e)
        {
            TryLater(e);
        }
    }

    /// <summary>No end of the program, however sudden, costs more than the last seconds.</summary>
    internal static void Frame()
    {
        if (!_isChanged || _path == null || (_waited += Clock.UnscaledDelta) < LongestWait)
            return;
        Collect();
        // Beside the game: a disk can take longer than a frame.
        Lanes.Content.Run(
            Write,
            (_, error) =>
            {
                if (error != null)
                    TryLater(error);
            }
        );
    }

    static void Collect()
    {
        if (!_isChanged || _path == null)
            return;
        _waited = 0;
        _isChanged = false;
        _unwritten = new(_values);
    }

    /// <summary>Whoever comes first writes the newest; the other finds nothing left to do.</summary>
    static bool Write()
    {
        lock (Writing)
        {
            if (Interlocked.Exchange(ref _unwritten, null) is { } values)
                SafeFile.Write(_path, JsonSerializer.Serialize(values, Readable));
            return true;
        }
    }

    static void TryLater(Exception error)
    {
        _waited = -Pause;
        _isChanged = true;
        Faults.Report(error, "The preferences cannot be written");
    }
}
