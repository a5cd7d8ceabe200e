namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json; // Not our own Json class: that is in protocol/, which the engine does not use.

/// <summary>Stores small values permanently: settings, the last sign-in, and what the player has seen.</summary>
public static class Prefs
{
    /// <summary>Seconds between a change and writing it, so that several changes are written together.</summary>
    const float MaxWriteDelay = 3;

    /// <summary>Seconds before the next attempt if the file could not be written.</summary>
    const float RetryDelay = 60;

    static readonly JsonSerializerOptions Readable = new() { WriteIndented = true };
    static readonly Lock Writing = new();

    static ConcurrentDictionary<string, string> _values = new();
    static string _path;
    static volatile bool _isChanged;
    static float _secondsWaited;

    /// <summary>The values that still have to be written to the file, or null.</summary>
    static Dictionary<string, string> _unwritten;

    /// <summary>Loads the values from this file. Without a path, they are only kept in memory.</summary>
    public static void Load(string path = null)
    {
        Flush();
        _path = path;

        var stored = path == null ? null : SafeFile.Read(path, Parse);
        _values = stored ?? new();

        static ConcurrentDictionary<string, string> Parse(string text) =>
            JsonSerializer.Deserialize<ConcurrentDictionary<string, string>>(text);
    }

    public static bool HasKey(string key) => _values.ContainsKey(key);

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
        if (_values.TryGetValue(key, out string current) && current == value)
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
    /// Writes all changes to disk before it returns. Only needed for values that must not be lost: other changes are
    /// written after some seconds, and at the end of the game.
    /// </summary>
    public static void Flush()
    {
        CollectChanges();
        try
        {
            WriteChanges();
        }
        catch (Exception e)
        {
            RetryLater(e);
        }
    }

    /// <summary>Writes changes after some seconds, so that a crash only loses the latest ones.</summary>
    internal static void WriteIfDue()
    {
        if (!_isChanged || _path == null)
            return;
        _secondsWaited += Clock.UnscaledDelta;
        if (_secondsWaited < MaxWriteDelay)
            return;

        CollectChanges();
        // Writes on another thread, because the disk can take longer than a frame. Does not use AsyncServices.Worker,
        // because the server's messages would have to wait.
        AsyncServices.Content.Enqueue(
            () =>
            {
                WriteChanges();
                return true; // Each job must have a result.
            },
            (_, error) =>
            {
                if (error != null)
                    RetryLater(error);
            }
        );
    }

    static void CollectChanges()
    {
        if (!_isChanged || _path == null)
            return;
        _secondsWaited = 0;
        _isChanged = false;
        _unwritten = new(_values);
    }

    /// <summary>
    /// Called on the main thread and in the background. The second call waits until the first has written the file. If
    /// this fails, <see cref="RetryLater"/> lets the next attempt collect all values again.
    /// </summary>
    static void WriteChanges()
    {
        lock (Writing)
        {
            // The main thread can set newer values at any time, without the lock.
            var values = Interlocked.Exchange(ref _unwritten, null);
            if (values != null)
                SafeFile.Write(_path, JsonSerializer.Serialize(values, Readable));
        }
    }

    static void RetryLater(Exception error)
    {
        _secondsWaited = -RetryDelay; // Waits for this time in addition to the usual delay.
        _isChanged = true;
        Faults.Report(error, "The preferences could not be saved");
    }
}
